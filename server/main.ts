import path from 'node:path'
import { serveWidget } from './catalogues/booking/serveWidget'
import { addCommonModels } from './clients/vehicleCatalogue'
import { connect, db, disconnect } from './core/database'
import { settings } from './core/settings'
import { prepareWorkers } from './documents/makeFile'
import { type FirstSignIn, makeFirstAccounts } from './firstAccounts'
import { attachHub } from './notices/hub'
import { startLetters } from './notices/letters'
import { findMailServer } from './notices/sendThrough'
import { routes } from './routes'
import { checkTimeZone } from './service/checkTimeZone'
import { createServer } from './service/createServer'
import { openDataFolder, openFolder } from './service/dataFolder'
import { startEmbeddedPostgres } from './service/embeddedPostgres'
import { startHourlyCleanUp } from './service/hourlyCleanUp'
import { keepBuild } from './service/keepBuild'
import { migrate } from './service/migrate'
import { prepareSecrets } from './service/secrets'
import { serveApplication } from './service/serveApplication'

interface ServiceOptions {
  /** Where the built application lies. */
  buildFolder?: string
  /** Puts letters into the data folder, unless MAIL_OUTBOX names another one. */
  keepsLetters?: boolean
}

/**
 * Starts the back end with its database and, once it is built, the application.
 * Gives back what stops it all in order.
 */
export async function startService({ buildFolder, keepsLetters }: ServiceOptions = {}) {
  settings.dataFolder = await openDataFolder()
  if (keepsLetters) settings.mailOutbox ??= path.join(settings.dataFolder, 'letters')
  if (settings.mailOutbox) await openFolder(settings.mailOutbox, 'MAIL_OUTBOX')
  const embedded = settings.databaseUrl ? undefined : await startEmbeddedPostgres(path.join(settings.dataFolder, 'database'))
  const databaseUrl = settings.databaseUrl ?? embedded!.url

  await migrate(databaseUrl, settings.dataFolder)
  connect(databaseUrl)
  await checkTimeZone()
  await prepareSecrets(settings.dataFolder)
  await addCommonModels()
  showFirstSignIns(await makeFirstAccounts({ withSampleShop: embedded !== undefined }))

  const server = createServer(routes)
  const hub = await attachHub(server)
  serveWidget(server)
  if (buildFolder) await serveApplication(server, await keepBuild(buildFolder, settings.dataFolder))
  const stopLetters = startLetters()
  const stopCleanUp = startHourlyCleanUp()
  await server.listen({ port: settings.port, host: '0.0.0.0' })
  console.log(`\n  ${settings.publicOrigin}\n`)
  if (!(await findMailServer(db))) console.log(`  ${tellOfLetters()}\n`)
  if (settings.publicOrigin.startsWith('https:') && !settings.trustedProxies) console.log('  TRUST_PROXY is 0: if a proxy stands in front, all visitors share one limit of sign-ins.\n')
  prepareWorkers().catch((error: unknown) => console.error('No documents can be made:', error))

  return async function stop() {
    stopCleanUp()
    // All at once: a mail server that doesn't answer would leave no time for the requests under way.
    await Promise.all([server.close(), hub.close(), stopLetters()])
    await disconnect()
    await embedded?.stop()
  }
}

function tellOfLetters() {
  if (settings.mailOutbox) return `Letters, until a mail server is set up: ${path.resolve(settings.mailOutbox)}`
  return `No letters leave, so nobody can sign up, until the super-administrator sets up a mail server: ${settings.publicOrigin}/settings?tab=smtp`
}

/** Called at once, before the rest of the start, which may fail: these passwords are never shown again. */
function showFirstSignIns(signIns: FirstSignIn[]) {
  if (!signIns.length) return
  console.log('\n  Shown this once:')
  for (const { who, email, password } of signIns) console.log(`  ${who}: ${email}  ${password}`)
}
