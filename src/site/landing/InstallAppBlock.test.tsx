import { render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { AuthProvider } from '../../core/AuthProvider'
import { operator } from '../operator'
import { InstallAppBlock } from './InstallAppBlock'

afterEach(() => void vi.unstubAllGlobals())

it('offers what is released, and tells the rest apart', async () => {
  const releases: Record<string, object> = {
    windows: { Version: '2.1', DownloadUrl: 'https://files.example/setup.exe' },
    macos: { Version: '2.1', DownloadUrl: ' ' },
    android: { Version: '2.0', DownloadUrl: '/files/korvalis.apk' },
  }
  vi.stubGlobal('fetch', async (path: string) => Response.json({ Content: releases[path.split('=')[1]!] ?? null }))
  render(<InstallAppBlock />, { wrapper: AuthProvider })

  const windows = await screen.findByRole('link', { name: 'Скачать Windows v2.1' })
  expect([windows.getAttribute('target'), windows.getAttribute('rel')]).toEqual(['_blank', 'noopener noreferrer'])
  const android = await screen.findByRole('link', { name: 'Скачать Android v2.0' })
  expect([android.hasAttribute('download'), android.getAttribute('target')]).toEqual([true, null])
  expect(screen.getByRole('button', { name: 'macOS — скоро' }).hasAttribute('disabled')).toBe(true)
  expect(screen.getByRole('link', { name: 'Скачать iOS' }).getAttribute('href')).toBe(operator.iosAppStoreUrl)
})
