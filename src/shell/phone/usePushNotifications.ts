import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { registerPushToken } from '../../core/api'
import { useAuth } from '../../core/AuthProvider'
import { getPlatformInfo } from '../../core/platform'

/** For whom the back end knows this device: "{UserId}:{device token}". */
const registeredForKey = 'velkora_push_registered_for'
/** The path that a notification asked for while nobody was signed in. */
const pendingLinkKey = 'velkora_push_pending_link'

/** Only the phone applications load it. */
const loadPlugin = () => import('@capacitor/push-notifications')

/** In the phone builds: has notifications sent to this device, and opens what a tapped one speaks of. */
export function usePushNotifications() {
  const { user } = useAuth()
  useNotificationTaps(user?.UserId)
  usePendingLink(user?.UserId)
  useDeviceRegistration(user?.UserId, user?.AccessToken)
}

function useNotificationTaps(userId: string | undefined) {
  const navigate = useNavigate()

  const open = useEffectEvent((path: string) => {
    if (!userId) {
      writeStorage(pendingLinkKey, path)
      return
    }
    void navigate(path)
    // An application that the tap has just woken up may miss the navigation.
    setTimeout(() => {
      if (location.pathname + location.search !== path) location.assign(path)
    }, 800)
  })

  useEffect(() => {
    if (!getPlatformInfo().isNative) return
    const listener = loadPlugin().then(({ PushNotifications }) =>
      PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) => {
        const path = pushNotificationTarget(notification.data)
        if (path) open(path)
      }),
    )
    return () => void listener.then(({ remove }) => remove())
  }, [])
}

/** The screen that a notification speaks of. */
function pushNotificationTarget(data: { type?: string } | undefined): string | undefined {
  return data?.type === 'support' ? '/support' : undefined
}

function usePendingLink(userId: string | undefined) {
  const navigate = useNavigate()

  useEffect(() => {
    const path = userId && readStorage(pendingLinkKey)
    if (!path) return
    localStorage.removeItem(pendingLinkKey)
    void navigate(path)
  }, [userId, navigate])
}

/** Runs anew with every access token: whatever failed the last time gets another try. */
function useDeviceRegistration(userId: string | undefined, accessToken: string | undefined) {
  useEffect(() => {
    const { isNative, platform } = getPlatformInfo()
    if (!isNative || !userId || !accessToken) return

    const listener = loadPlugin().then(({ PushNotifications }) =>
      PushNotifications.addListener('registration', ({ value }) => registerDevice(userId, value, platform)),
    )
    const timer = setTimeout(() => void askForDeviceToken(), 300)
    return () => {
      clearTimeout(timer)
      void listener.then(({ remove }) => remove())
    }
  }, [userId, accessToken])
}

/** The token arrives through the `registration` event. */
async function askForDeviceToken() {
  try {
    const { PushNotifications } = await loadPlugin()
    let { receive } = await PushNotifications.checkPermissions()
    if (receive.startsWith('prompt')) ({ receive } = await PushNotifications.requestPermissions())
    if (receive === 'granted') await PushNotifications.register()
  } catch {
    // Notifications are an extra: without them the application works as usual.
  }
}

async function registerDevice(userId: string, deviceToken: string, platform: string) {
  const device = `${userId}:${deviceToken}`
  if (readStorage(registeredForKey) === device) return
  try {
    const reply = await registerPushToken(deviceToken, platform)
    if (!reply.Errors?.length) writeStorage(registeredForKey, device)
  } catch {
    // Out of reach: the next registration event tries again.
  }
}

function readStorage(key: string): string | null {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

function writeStorage(key: string, value: string) {
  try {
    localStorage.setItem(key, value)
  } catch {
    // The device is then registered anew at the next start, and the tap leads to the home page.
  }
}
