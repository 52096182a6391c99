import { type ClientPlatform, clientPlatforms } from '../../records/identity'
import { Refusal } from './Refusal'

export function readPlatform(text = ''): ClientPlatform {
  const platform = clientPlatforms.find((each) => each === text)
  if (!platform) throw new Refusal(400, `Unknown platform: ${text}. Допустимо: windows, macos, android, ios.`)
  return platform
}
