import { mkdtemp, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { endWithNpm } from './endWithNpm.mjs'
import { findChromium } from './findChromium.mjs'
import { installPackages } from './installPackages.mjs'
import { run } from './run.mjs'

const lintedFolders = ['src', 'server', 'records', 'journeys', 'scripts', 'vite.config.ts', 'vitest.config.ts']

endWithNpm()
await installPackages({ withTestTools: true })
process.env.CHROMIUM = await findChromium()

const total = { passed: 0, failed: 0 }
await Promise.all([
  check('Types', 'node_modules/.bin/tsc'),
  check('Lint', 'node_modules/.bin/oxlint', ['--format=stylish', ...lintedFolders]),
  check('Translations', process.execPath, ['scripts/texts.mjs']),
  check('Build', process.execPath, ['scripts/build.mjs']),
  test('Client and server', ['client', 'server']),
])
// Alone, because the others keep every core busy.
await test('Journeys in the browser', ['journeys'])
console.log(`\n${total.passed} passed, ${total.failed} failed`)
process.exit(total.failed ? 1 : 0)

/**
 * Runs a program that finds faults. Those that are no tests count as one failed test.
 * @param {string} name
 * @param {string} command
 * @param {string[]} [parameters]
 */
async function check(name, command, parameters = []) {
  const { exitCode, output } = await run(command, parameters)
  report(name, exitCode === 0, output)
  if (exitCode !== 0) total.failed++
}

/**
 * @param {string} name
 * @param {string[]} projects Of vitest.config.ts.
 */
async function test(name, projects) {
  const folder = await mkdtemp(path.join(tmpdir(), 'test-report-'))
  const file = path.join(folder, 'report.json')
  const reporters = ['--reporter=dot', '--reporter=json', `--outputFile.json=${file}`]
  const { exitCode, output } = await run('node_modules/.bin/vitest', ['run', ...projects.map((project) => `--project=${project}`), ...reporters])
  /** @type {TestReport} */
  const { numPassedTests: passed, numFailedTests: failed, testResults } = JSON.parse(
    await readFile(file, 'utf8').catch(() => '{ "numPassedTests": 0, "numFailedTests": 0, "testResults": [] }'),
  )
  await rm(folder, { recursive: true })

  report(`${name}: ${passed} passed`, exitCode === 0, [...listRetried(testResults), exitCode === 0 ? '' : output].join('\n'))
  total.passed += passed
  // A file that can't even be loaded has no failed test.
  total.failed += exitCode === 0 ? 0 : Math.max(failed, 1)
}

/**
 * @typedef {{ name: string, assertionResults: { fullName: string, status: string, failureMessages: string[] }[] }} TestFile
 * @typedef {{ numPassedTests: number, numFailedTests: number, testResults: TestFile[] }} TestReport
 */

/**
 * Names the tests that have passed only at the second try, with what went wrong at the first.
 * @param {TestFile[]} files
 */
function listRetried(files) {
  return files.flatMap(({ name, assertionResults }) =>
    assertionResults.flatMap(({ fullName, status, failureMessages: [failure] }) => {
      if (status !== 'passed' || !failure) return []
      const [message, ...trace] = failure.split('\n')
      return [`Passed at the second try: ${path.relative('', name)}, ${fullName.trim()}`, `  ${message}`, trace.find((line) => line.includes(name)) ?? '']
    }),
  )
}

/**
 * @param {string} name
 * @param {boolean} isPassed
 * @param {string} output
 */
function report(name, isPassed, output) {
  const seconds = Math.round(performance.now() / 1000)
  console.log(`${isPassed ? '✓' : '✗'} ${name} (after ${seconds} s)`)
  if (output) console.log(output.trim().replace(/^/gm, '  '))
}
