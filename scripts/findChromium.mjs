import { run, runOrFail } from './run.mjs'

/** The browser for the journeys. Installed where that needs nobody's password: under root on Debian. */
export async function findChromium() {
  const found = process.env.CHROMIUM || (await search())
  if (found) return found
  if (process.getuid?.() !== 0 || (await run('/bin/sh', ['-c', 'command -v apt-get'])).exitCode !== 0) {
    throw new Error('The tests need Chromium: install it, or name its program in CHROMIUM.')
  }
  console.log('Installing Chromium…')
  await runOrFail('apt-get', ['update', '-qq'])
  await runOrFail('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium', 'fonts-liberation'], { environment: { DEBIAN_FRONTEND: 'noninteractive' } })
  return search()
}

async function search() {
  const { output } = await run('/bin/sh', ['-c', 'for name in chromium chromium-browser google-chrome google-chrome-stable; do command -v $name && break; done'])
  return output.trim()
}
