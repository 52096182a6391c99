/**
 * Ends this process when npm is killed, which can't pass that on: the next start would find the port taken.
 * For this the commands in package.json name npm's process, and "exec" makes it the parent in place of the shell.
 */
export function endWithNpm() {
  const npm = process.env.NPM_PID
  delete process.env.NPM_PID // The processes started here have another parent.
  if (!npm) return
  setInterval(() => process.ppid !== Number(npm) && process.kill(process.pid, 'SIGTERM'), 300).unref()
}
