import { defineConfig } from 'vitest/config'

/** What `npm run bench` measures: a shop with years of data, one file after the other, so that they don't slow each other down. */
export default defineConfig({
  test: {
    include: ['server/**/*.bench.ts'],
    globalSetup: './server/testing/globalSetup.ts',
    fileParallelism: false,
    disableConsoleIntercept: true,
    testTimeout: 60_000,
    hookTimeout: 300_000,
  },
})
