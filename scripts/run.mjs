import { spawn } from 'node:child_process'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

/**
 * Runs a program to its end, and gives back its exit code and all that it printed. It goes with everything that it
 * has started when this process ends, however that ends: the pipe closes then, and the shell ends the group.
 * @param {string} command
 * @param {string[]} parameters
 * @param {{ environment?: NodeJS.ProcessEnv, endWith?: 'TERM' | 'KILL' }} [options]
 */
export async function run(command, parameters, { environment, endWith = 'TERM' } = {}) {
  const program = spawn(command, parameters, { cwd: root, env: { ...process.env, ...environment }, detached: true, stdio: ['ignore', 'pipe', 'pipe'] })
  const leash = spawn('/bin/sh', ['-c', `read -r _; kill -${endWith} -${program.pid}`], { detached: true, stdio: ['pipe', 'ignore', 'ignore'] })

  let output = ''
  for (const stream of [program.stdout, program.stderr]) stream.setEncoding('utf8').on('data', (text) => (output += text))
  /** @type {number} */
  const exitCode = await new Promise((resolve, reject) => {
    program.once('error', reject)
    program.once('close', (code) => resolve(code ?? 1))
  })
  leash.kill()
  return { exitCode, output }
}

/**
 * Runs a program that has to succeed.
 * @param {Parameters<typeof run>} program
 */
export async function runOrFail(...program) {
  const { exitCode, output } = await run(...program)
  if (exitCode === 0) return
  console.error(`${output}\n${program[0]} ${program[1].join(' ')} has failed.`)
  process.exit(1)
}
