import type { CapacitorGlobal } from '@capacitor/core'

declare global {
  interface Window {
    /** The phone applications put their bridge here before any script runs. */
    Capacitor?: CapacitorGlobal
  }
}

export interface PlatformInfo {
  platform: 'web' | 'ios' | 'android'
  isIos: boolean
  isAndroid: boolean
  /** This is one of the phone applications, whose web view shows the same client. */
  isNative: boolean
  isWeb: boolean
}

export function getPlatformInfo(): PlatformInfo {
  const platform = (window.Capacitor?.getPlatform() ?? 'web') as PlatformInfo['platform']
  return {
    platform,
    isIos: platform === 'ios',
    isAndroid: platform === 'android',
    isNative: platform !== 'web',
    isWeb: platform === 'web',
  }
}
