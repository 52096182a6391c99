import { cleanup, configure } from '@testing-library/react'
import { afterEach } from 'vitest'

afterEach(() => {
  cleanup()
  // What one test has left in the browser would meet the next.
  localStorage.clear()
})

// Many test files run at once, and each waits for the processor now and then.
configure({ asyncUtilTimeout: 3000 })

// jsdom lays nothing out: there is nowhere to scroll to, and nothing comes into view.
Element.prototype.scrollIntoView = () => {}
HTMLCanvasElement.prototype.getContext = () => null
Object.assign(window, {
  IntersectionObserver: class {
    observe() {}
    disconnect() {}
  },
})

// No style sheet is loaded, and working out the cascade takes half of a screen test's time.
window.getComputedStyle = (element) => (element as HTMLElement).style
