import { act } from '@testing-library/react'
import { vi } from 'vitest'

/** For tests: the captcha's service as its script leaves it behind; `solve` stands for the visitor. */
export function provideCaptcha() {
  let passOn: (token: string) => void
  const captcha = {
    render: vi.fn((_: HTMLElement, { callback }: { callback: (token: string) => void }) => {
      passOn = callback
      return `challenge-${captcha.render.mock.calls.length}`
    }),
    remove: vi.fn(),
    solve: (token: string) => act(() => passOn(token)),
  }
  vi.stubGlobal('turnstile', captcha)
  return captcha
}
