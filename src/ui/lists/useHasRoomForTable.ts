import { useIsWindowWide } from '../useIsWindowWide'

/** In a narrower window a long list is made of cards. */
export const useHasRoomForTable = () => useIsWindowWide(1280)
