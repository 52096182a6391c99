import { buildClient, buildFolder } from './buildClient.mjs'
import { endWithNpm } from './endWithNpm.mjs'
import { installPackages } from './installPackages.mjs'

endWithNpm()
await installPackages()
await buildClient()
const { runService } = await import('./runService.mjs')
// On one's own machine shops can sign up without a mail server.
const { PUBLIC_ORIGIN, DATABASE_URL } = process.env
await runService({ buildFolder, keepsLetters: !PUBLIC_ORIGIN && !DATABASE_URL })
