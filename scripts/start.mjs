import { buildClient, buildFolder } from './buildClient.mjs'
import { endWithNpm } from './endWithNpm.mjs'
import { installPackages } from './installPackages.mjs'

endWithNpm()
await installPackages()
await buildClient()
const { runService } = await import('./runService.mjs')
await runService({ buildFolder })
