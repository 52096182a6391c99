import { readFile, writeFile } from 'node:fs/promises'
import path from 'node:path'
import sharp from 'sharp'
import { root } from './run.mjs'

const publicFile = (/** @type {string} */ name) => path.join(root, 'public', name)

/**
 * The laptop, the tablet and the phone of the landing page, and the picture that messengers show beside a shared link.
 * @param {import('playwright-core').Browser} browser
 * @param {Record<'laptop' | 'tablet' | 'phone', Buffer>} screens
 */
export async function composeDevices(browser, screens) {
  const page = await browser.newPage({ viewport: { width: 1254, height: 1254 } })
  await page.setContent(`${style}<div class="devices">${Object.entries(screens).map(drawDevice).join('')}</div>`)
  const devices = await page.screenshot({ omitBackground: true })
  await sharp(devices).webp({ quality: 84, effort: 6 }).toFile(publicFile('mockup-devices.webp'))
  await sharp(devices).resize(640).webp({ quality: 80, effort: 6 }).toFile(publicFile('mockup-devices-640.webp'))
  await sharp(devices).png({ palette: true, effort: 10 }).toFile(publicFile('mockup-devices.png'))

  await page.setViewportSize({ width: 1200, height: 630 })
  const logo = await readFile(publicFile('favicon.svg'), 'utf8')
  await page.setContent(`${style}<div class="sharing">
    <div><span class="logo">${logo}</span><h1>Корва<b>лис</b></h1><p>Программа для автосервиса: от приёмки до прибыли</p></div>
    ${drawDevice(['laptop', screens.laptop])}
  </div>`)
  await writeFile(publicFile('og-image.jpg'), await sharp(await page.screenshot()).jpeg({ quality: 86, mozjpeg: true }).toBuffer())
  await page.close()
}

/** @param {[string, Buffer]} device */
const drawDevice = ([name, screen]) => `<img class="${name}" src="data:image/png;base64,${screen.toString('base64')}">`

/** For browsers that take no drawing as an icon, and for phones, which cut their own shape out of a full square. */
export async function drawIcons() {
  const logo = await readFile(publicFile('favicon.svg'))
  await sharp(logo, { density: 300 }).resize(32, 32).png().toFile(publicFile('icon-32.png'))
  for (const size of [192, 512]) {
    const edge = Math.round(size * 0.14)
    const sign = await sharp(logo, { density: 600 }).resize(size - 2 * edge, size - 2 * edge).toBuffer()
    const ground = sharp({ create: { width: size, height: size, channels: 3, background: '#ffffff' } })
    await ground.composite([{ input: sign }]).png({ palette: true }).toFile(publicFile(`icon-${size}.png`))
  }
}

const style = `<style>
  @font-face { font-family: Plex; font-weight: 100 700; src: url(data:font/woff2;base64,${await readFont('cyrillic')}) format('woff2'); unicode-range: U+0400-04FF; }
  @font-face { font-family: Plex; font-weight: 100 700; src: url(data:font/woff2;base64,${await readFont('latin')}) format('woff2'); }
  body { margin: 0; }
  img { display: block; position: absolute; box-sizing: border-box; border: 14px solid #232a3b; background: #232a3b; box-shadow: 0 24px 50px -20px rgb(20 25 45 / 45%); }
  .laptop { width: 1070px; inset: 110px auto auto 92px; border-color: #d3d7e3; background: #d3d7e3; border-bottom-width: 34px; border-radius: 22px; }
  .tablet { width: 640px; inset: auto 92px 100px auto; border-radius: 28px; }
  .phone { width: 250px; inset: auto auto 100px 150px; border-width: 10px; border-radius: 38px; }
  .sharing { position: relative; width: 1200px; height: 630px; overflow: hidden; background: #f3f4f9; color: #1b2130; font-family: Plex; }
  .sharing > div { position: absolute; inset: 130px auto auto 70px; width: 420px; }
  .sharing .logo svg { width: 110px; height: 110px; }
  .sharing h1 { margin: 12px 0 16px; font-size: 72px; line-height: 1; letter-spacing: -0.02em; font-weight: 600; }
  .sharing b { color: #4c53e8; font-weight: 600; }
  .sharing p { margin: 0; font-size: 32px; line-height: 1.3; }
  .sharing .laptop { inset: 90px auto auto 540px; width: 960px; }
</style>`

/** @param {string} letters */
async function readFont(letters) {
  const file = `node_modules/@fontsource-variable/ibm-plex-sans/files/ibm-plex-sans-${letters}-wght-normal.woff2`
  return (await readFile(path.join(root, file))).toString('base64')
}
