/*
 * Checks that the provider keeps three places in step: its own state, the data attributes of the
 * document and the browser's storage. Each start mounts a new provider, so a second one shows what
 * a reload would read.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { ThemeProvider, useTheme } from './ThemeProvider'

/**
 * A live view of the attributes, so later reads see what the provider has written.
 */
const { dataset } = document.documentElement
const start = () => renderHook(useTheme, { wrapper: ThemeProvider }).result

afterEach(() => {
  // Has to come first: while the storage getter is mocked to throw, clear would fail.
  vi.restoreAllMocks()
  localStorage.clear()
})

it('takes up what this browser has stored, and puts right what it does not know', () => {
  localStorage.setItem('velkora_theme', 'plum')
  localStorage.setItem('velkora_text_size', 'gigantic')
  // The page's early script sets stored values unchecked.
  Object.assign(dataset, { theme: 'plum', textSize: 'gigantic' })

  expect(start().current).toMatchObject({ theme: 'plum', textSize: 'default' })
  // The unknown size is removed rather than set to 'default', because the default has no
  // attribute.
  expect({ ...dataset }).toEqual({ theme: 'plum' })
})

it('shows a choice at once and remembers it', () => {
  const appearance = start()
  act(() => appearance.current.setTheme('night'))
  act(() => appearance.current.setTextSize('large'))
  expect({ ...dataset }).toEqual({ theme: 'night', textSize: 'large' })
  expect(start().current).toMatchObject({ theme: 'night', textSize: 'large' })

  act(() => appearance.current.setTheme('default'))
  act(() => appearance.current.setTextSize('default'))
  // Going back to the default clears the attributes, yet storage keeps the word 'default'.
  expect({ ...dataset }).toEqual({})
  expect({ ...localStorage }).toEqual({ velkora_theme: 'default', velkora_text_size: 'default' })
})

it('works for the visit where the browser keeps its storage closed', () => {
  // The getter itself throws here, so even touching localStorage must happen inside a try, on
  // reading and on writing.
  vi.spyOn(window, 'localStorage', 'get').mockImplementation(() => {
    throw new DOMException('The operation is insecure.', 'SecurityError')
  })

  const appearance = start()
  expect(appearance.current.theme).toBe('default')
  act(() => appearance.current.setTheme('forest'))
  expect(dataset.theme).toBe('forest')
})
