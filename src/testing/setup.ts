import { cleanup, configure } from '@testing-library/react'
import { afterAll, afterEach } from 'vitest'
import { keepFocus } from '../ui/keepFocus'

// As the application does.
afterAll(keepFocus())

afterEach(() => {
  cleanup()
  // What one test has left in the browser would meet the next.
  localStorage.clear()
})

// Many test files run at once, and each waits for the processor now and then.
configure({ asyncUtilTimeout: 15_000 })

// jsdom lays nothing out: there is nowhere to scroll to, nothing comes into view, and everything is as wide as the window.
Element.prototype.scrollIntoView = () => {}
Object.defineProperty(Element.prototype, 'clientWidth', { get: () => window.innerWidth })
HTMLCanvasElement.prototype.getContext = () => null
Object.assign(window, {
  matchMedia: () => ({ matches: false }),
  ResizeObserver: class {
    observe() {}
    disconnect() {}
  },
  IntersectionObserver: class {
    observe() {}
    unobserve() {}
    disconnect() {}
  },
})

// No style sheet is loaded, and working out the cascade takes half of a screen test's time.
window.getComputedStyle = (element) => (element as HTMLElement).style
document.body.style.fontSize = '14px'
