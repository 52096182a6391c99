import sharp from 'sharp'
import { expect, test, vi } from 'vitest'
import { preparePicture } from './pictures'

const blank = (side: number) => sharp({ create: { width: side, height: side, channels: 3, background: 'white' } }).png().toBuffer()

test('a picture that would fill the memory is left out, one from a camera is not', async () => {
  const log = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const most = { width: 120, height: 40 }
  expect(await preparePicture(await blank(4900), most)).toMatchObject({ width: 40, height: 40 })
  expect(await preparePicture(await blank(5100), most)).toBeUndefined()
  expect(log).toHaveBeenCalledOnce()
})
