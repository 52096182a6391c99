import { runService } from './runService.mjs'

await runService()
