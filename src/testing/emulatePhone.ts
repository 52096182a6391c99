import { Capacitor } from '@capacitor/core'
import { vi } from 'vitest'

type Plugin = Record<string, (options: never, callback: never) => unknown>

/** For tests: the bridge to a phone application's own plugins, by their names. Lasts until the globals are unstubbed. */
export function emulatePhone(platform: 'ios' | 'android', plugins: Record<string, Plugin> = {}) {
  if (platform === 'android') vi.stubGlobal('androidBridge', {})
  else vi.stubGlobal('webkit', { messageHandlers: { bridge: {} } })

  const call = async (plugin: string, method: string, options: never, callback: never) => plugins[plugin]?.[method]?.(options, callback)
  Object.assign(Capacitor, {
    PluginHeaders: Object.entries(plugins).map(([name, methods]) => ({
      name,
      methods: Object.keys(methods).map((method) => ({ name: method, rtype: method === 'addListener' ? 'callback' : 'promise' })),
    })),
    nativePromise: call,
    nativeCallback: call,
  })
}
