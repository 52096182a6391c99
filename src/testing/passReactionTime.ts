import { onTestFinished, vi } from 'vitest'
import { REACTION_MS } from '../core/useSendIfUnchanged'

/** Once in a test: from now on, a press is an answer to what the screen shows. */
export function passReactionTime() {
  const now = performance.now.bind(performance)
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => now() + REACTION_MS)
  onTestFinished(() => clock.mockRestore())
}
