import { fork } from 'node:child_process'
import path from 'node:path'
import { endWithNpm } from './endWithNpm.mjs'
import { installPackages } from './installPackages.mjs'
import { root } from './run.mjs'
import { showStaticPages } from './showStaticPages.mjs'

endWithNpm()
await installPackages({ withTestTools: true })
const { createServer } = await import('vite')
const { tsImport } = await import('tsx/esm/api')
const { findFreePort } = await tsImport('../server/service/findFreePort.ts', import.meta.url)
const { startStandIn } = await tsImport('../server/testing/startStandIn.ts', import.meta.url)
const { answerAsSupplier } = await tsImport('../server/testing/answerAsSupplier.ts', import.meta.url)
const { answerAsTelegram } = await tsImport('../server/testing/answerAsTelegram.ts', import.meta.url)

const port = Number(process.env.PORT || 3000)
const backEndPort = await findFreePort()
const backEndAddress = `http://127.0.0.1:${backEndPort}`
const { address: supplierAddress } = await startStandIn(answerAsSupplier)
const { address: telegramAddress } = await startStandIn(answerAsTelegram)
const supplierAddresses = Object.fromEntries(['ROSSKO', 'PROFITLIGA', 'AUTOEURO', 'AUTOSPUTNIK', 'ARMTEK'].map((name) => [`${name}_URL`, supplierAddress]))

const client = await createServer({
  root,
  clearScreen: false,
  server: {
    host: '127.0.0.1',
    port,
    strictPort: true,
    proxy: {
      '/api': backEndAddress,
      '/widget': backEndAddress,
      '/hub': { target: backEndAddress, ws: true },
    },
  },
  plugins: [
    showStaticPages(),
    {
      name: 'wait-for-back-end',
      configureServer({ middlewares }) {
        for (const address of ['/api', '/hub', '/widget']) middlewares.use(address, waitForBackEnd)
      },
    },
  ],
})

const mailOutbox = path.join(process.env.DATA_DIR || path.join(root, 'data'), 'letters')

/** @type {import('node:child_process').ChildProcess} */
let backEnd
let isAnswering = false
/** @type {(() => void)[]} */
const waitingRequests = []

/** @type {import('vite').Connect.NextHandleFunction} */
function waitForBackEnd(_request, _response, next) {
  if (isAnswering) next()
  else waitingRequests.push(next)
}

function startBackEnd() {
  const environment = { PUBLIC_ORIGIN: `http://localhost:${port}`, MAIL_OUTBOX: mailOutbox, ...supplierAddresses, TELEGRAM_URL: telegramAddress, ...process.env, PORT: String(backEndPort) }
  backEnd = fork(path.join(root, 'scripts/backEnd.mjs'), { env: environment })
  backEnd.once('message', () => {
    isAnswering = true
    for (const goOn of waitingRequests.splice(0)) goOn()
  })
}

function restartBackEnd() {
  isAnswering = false
  if (backEnd.exitCode !== null || backEnd.signalCode) return startBackEnd()
  backEnd.removeAllListeners('exit').once('exit', startBackEnd)
  backEnd.kill()
}

/** @type {NodeJS.Timeout} */
let pause
client.watcher.on('all', (_event, file) => {
  if (!/^(server|records)\//.test(path.relative(root, file)) || file.includes('.test.')) return
  // Several files often change at once.
  clearTimeout(pause)
  pause = setTimeout(restartBackEnd, 100)
})

await client.listen()
startBackEnd()
