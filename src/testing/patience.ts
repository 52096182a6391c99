import { vi } from 'vitest'

/* Many test files run at once, and each waits for the processor now and then: a second, as vi.waitFor has it, is too short. */
const { waitFor } = vi
vi.waitFor = (check, options) => waitFor(check, { timeout: 20_000, ...(typeof options === 'number' ? { timeout: options } : options) })
