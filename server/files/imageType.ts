const signatures: [RegExp, string][] = [
  [/^\x89PNG\r\n/, 'image/png'],
  [/^\xff\xd8\xff/, 'image/jpeg'],
  [/^GIF8[79]a/, 'image/gif'],
  [/^RIFF.{4}WEBP/s, 'image/webp'],
  [/^.{4}ftyp(heic|heix|heim|heis|hevc|hevx)/s, 'image/heic'],
  [/^.{4}ftyp(mif1|msf1)/s, 'image/heif'],
]

/** The type of a picture, from the first bytes of its file; undefined for any other file. */
export function imageType(head: Buffer) {
  const start = head.toString('latin1')
  return signatures.find(([signature]) => signature.test(start))?.[1]
}
