import { execFileSync } from 'node:child_process'
import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { type SignIn, startSampleShop } from '../server/testing/startSampleShop'

declare module 'vitest' {
  export interface ProvidedContext {
    /** The outbox is the folder that takes the letters. */
    application: { address: string; outbox: string; operator: SignIn; administrator: SignIn; employee: SignIn }
    /** Where the run's one browser listens. */
    browser: string
  }
}

/** A browser, and the application with the sample shop. */
export default async function setup(project: TestProject) {
  const browser = await chromium.launchServer({ executablePath: process.env.CHROMIUM ?? findChromium() })
  project.provide('browser', browser.wsEndpoint())
  const { stop, ...application } = await startSampleShop('journeys')
  project.provide('application', application)

  return async function tearDown() {
    await Promise.all([stop(), browser.close()])
  }
}

const findChromium = () => execFileSync('/bin/sh', ['-c', 'command -v chromium'], { encoding: 'utf8' }).trim()
