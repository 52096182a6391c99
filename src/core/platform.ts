import { Capacitor } from '@capacitor/core'

export interface PlatformInfo {
  platform: 'web' | 'ios' | 'android'
  isIos: boolean
  isAndroid: boolean
  /** One of the phone applications, whose web view shows the same client. */
  isNative: boolean
  isWeb: boolean
}

export function getPlatformInfo(): PlatformInfo {
  const platform = Capacitor.getPlatform() as PlatformInfo['platform']
  return {
    platform,
    isIos: platform === 'ios',
    isAndroid: platform === 'android',
    isNative: platform !== 'web',
    isWeb: platform === 'web',
  }
}
