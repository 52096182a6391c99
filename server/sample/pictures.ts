/*
 * Makes pictures from SVG text. The scenes go through draw, which wraps their content in an svg
 * element with the given viewBox and has sharp turn it into a JPEG buffer; drawSignature builds
 * its own SVG and returns a PNG as a data URL instead. Within a scene later shapes cover earlier
 * ones, so the order of the elements matters: background first, the red ring last. Shapes that
 * repeat, such as spokes, grooves, bolts and bars, are generated from lists of angles, radii or
 * positions.
 */
import sharp from 'sharp'

/* Drawn in place of the photos that a shop would take. */

const draw = (view: string, content: string) =>
  sharp(Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="${view}">${content}</svg>`)).jpeg({ quality: 80, mozjpeg: true }).toBuffer()

/**
 * The names are the keys of damages, whose Record type demands a drawing for each of them.
 */
type Damage = 'dent' | 'scratch'

/** The vehicle from its right side, with the damage ringed in red. */
export const drawCar = (paint: string, damage: Damage, [x, y]: [x: number, y: number]) =>
  draw('90 90 1040 780', `
    <rect width="1200" height="900" fill="#dfe3e8"/>
    <rect y="610" width="1200" height="290" fill="#b4bbc4"/>
    <ellipse cx="605" cy="690" rx="500" ry="26" fill="#8c95a1"/>
    <path d="M140 600C125 530 140 480 185 462L300 440C370 360 440 318 530 314L690 314C780 320 840 385 885 440C980 450 1050 470 1072 515C1090 555 1085 590 1075 612L980 612A98 98 0 0 0 784 612L428 612A98 98 0 0 0 232 612L150 612Z"
      fill="${paint}" stroke="#2b323b" stroke-width="5" stroke-linejoin="round"/>
    <path d="M345 440C400 380 455 344 535 340L588 340L588 440ZM608 340L684 340C750 346 800 390 838 440L608 440Z" fill="#3c4855"/>
    <path d="M598 340V600M345 440C330 500 380 540 430 590M846 440C862 490 840 540 795 580M150 520H300M900 500H1060" fill="none" stroke="#2b323b" stroke-width="3" opacity="0.55"/>
    <path d="M530 478H570M775 478H815" stroke="#2b323b" stroke-width="9" stroke-linecap="round"/>
    <path d="M1020 478L1068 508L1066 530L1012 510Z" fill="#f6f1d8" stroke="#2b323b" stroke-width="3"/>
    <path d="M146 490L190 478L188 520L142 524Z" fill="#b3392f" stroke="#2b323b" stroke-width="3"/>
    ${drawWheel(330)}${drawWheel(882)}
    <g transform="translate(${x} ${y})">${damages[damage]}<circle r="66" fill="none" stroke="#e02424" stroke-width="8"/></g>`)

/**
 * Drawn around its own centre and then moved to x. The calls pass 330 and 882, the middles of the
 * two arches in the body's outline; at radius 84 the tyre leaves a gap inside arches of radius 98.
 * One spoke is turned in steps of 72 degrees, which makes five.
 */
const drawWheel = (x: number) => `
  <g transform="translate(${x} 610)">
    <circle r="84" fill="#22272e"/><circle r="54" fill="#c9ced6"/>
    ${[0, 72, 144, 216, 288].map((angle) => `<path d="M-7 -14L-11 -50H11L7 -14Z" fill="#6d7681" transform="rotate(${angle})"/>`).join('')}
    <circle r="14" fill="#6d7681"/>
  </g>`

/**
 * Both are drawn around the point 0 0, because drawCar moves them to the place of the damage
 * together with the ring. They have to stay within the ring's radius of 66; the scratch reaches 46
 * to either side.
 */
const damages: Record<Damage, string> = {
  dent: '<ellipse rx="42" ry="28" fill="#000" opacity="0.28"/><ellipse cx="7" cy="8" rx="30" ry="17" fill="#fff" opacity="0.35"/>',
  scratch: '<path d="M-46 14L30 -16M-34 24L46 -8M-12 28L24 14" stroke="#f4f4f2" stroke-width="5" stroke-linecap="round"/>',
}

/** A brake without its wheel: the disc is grooved, and little is left of the pad. */
export const drawWornBrake = () =>
  draw('0 0 1200 900', `
    <rect width="1200" height="900" fill="#3a4048"/>
    <circle cx="560" cy="460" r="350" fill="#a8afb8" stroke="#7b5a44" stroke-width="18"/>
    ${[210, 232, 251, 279, 296, 318].map((radius) => `<circle cx="560" cy="460" r="${radius}" fill="none" stroke="#7d858f" stroke-width="5"/>`).join('')}
    <circle cx="560" cy="460" r="165" fill="#8a6a52"/><circle cx="560" cy="460" r="62" fill="#565e68"/>
    ${[0, 72, 144, 216, 288].map((angle) => `<circle cx="560" cy="350" r="19" fill="#2b323b" transform="rotate(${angle} 560 460)"/>`).join('')}
    <path d="M770 180C930 270 960 640 780 745L860 820C1080 690 1070 240 850 105Z" fill="#4c545e" stroke="#23282e" stroke-width="8"/>
    <path d="M752 262C850 350 860 570 762 664L782 682C890 580 880 340 772 244Z" fill="#c07b3a"/>
    <circle cx="836" cy="463" r="90" fill="none" stroke="#e02424" stroke-width="9"/>`)

/** A label for a shelf of parts: lines stand for its words, above a barcode. */
export const drawShelfLabel = () =>
  draw('0 0 1200 750', `
    <rect width="1200" height="750" fill="#e9ecf0"/>
    <rect x="90" y="80" width="1020" height="590" rx="24" fill="#fff" stroke="#8c95a1" stroke-width="5" stroke-dasharray="18 12"/>
    <rect x="150" y="140" width="430" height="70" rx="10" fill="#2b323b"/>
    <rect x="150" y="245" width="760" height="38" rx="8" fill="#8c95a1"/><rect x="150" y="305" width="540" height="38" rx="8" fill="#b4bbc4"/>
    ${Array.from({ length: 60 }, (_, at) => `<rect x="${150 + at * 15}" y="400" width="${3 + ((at * 7) % 5) * 2}" height="210" fill="#22272e"/>`).join('')}`)

/** A browser's print dialog whose preview stays empty, with the chosen paper ringed in red. Lines stand for its words. */
export const drawBlankPrintout = () =>
  draw('0 0 1200 750', `
    <rect width="1200" height="750" fill="#5f6873"/>
    <rect x="60" y="50" width="1080" height="650" rx="16" fill="#fff"/><path d="M60 66A16 16 0 0 1 76 50H800V700H76A16 16 0 0 1 60 684Z" fill="#dfe3e8"/>
    <rect x="320" y="200" width="220" height="310" fill="#fff" stroke="#b4bbc4" stroke-width="3"/>
    <rect x="840" y="90" width="130" height="30" rx="6" fill="#2b323b"/>
    ${[180, 250, 320, 390].map((y) => `<rect x="840" y="${y + 8}" width="80" height="18" rx="5" fill="#8c95a1"/><rect x="960" y="${y}" width="140" height="36" rx="6" fill="#eef0f3" stroke="#b4bbc4" stroke-width="2"/><rect x="974" y="${y + 10}" width="${40 + (y % 60)}" height="16" rx="5" fill="#4c545e"/>`).join('')}
    <rect x="870" y="630" width="110" height="40" rx="8" fill="#4c6fd0"/><rect x="995" y="630" width="110" height="40" rx="8" fill="#eef0f3" stroke="#b4bbc4" stroke-width="2"/>
    <rect x="945" y="305" width="170" height="66" rx="30" fill="none" stroke="#e02424" stroke-width="8"/>`)

/** What a client leaves on the signature pad, as a data URL: a capital letter that runs out in loops. No two are alike. */
export async function drawSignature(client: number) {
  // The pen circles while its centre moves right by 1.9 for each point, from 35 to about 242,
  // which leaves room for the loops within the width of 300.
  const points = Array.from({ length: 110 }, (_, at) => {
    // The remainder by 5 sets how fast the pen turns, from 0.34 to 0.46 radians for each point,
    // and with it how tight the loops are.
    const turn = at * (0.34 + (client % 5) * 0.03)
    // The first 20 points swing widely and form the capital. After them the size waves between 3
    // and 15, in a phase that depends on the client.
    const size = at < 20 ? 34 : 9 + 6 * Math.sin(at / 9 + client)
    // Loops are narrower than they are high, and the line climbs slightly. For client 0 the first
    // point has turn 0 and size 34, which gives 55.4 and 62.0. Each pair turns into "55.4,62.0"
    // when the points are joined, as polyline expects.
    return [35 + at * 1.9 + size * 0.6 * Math.cos(turn), 62 - at / 12 + size * Math.sin(turn + (client % 3) / 2)].map((place) => place.toFixed(1))
  })
  // A palette of eight colours is enough for dark strokes on white and keeps the PNG small, which
  // counts because the text goes into a database row.
  const picture = await sharp(
    Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="300" height="120"><rect width="300" height="120" fill="#fff"/>
      <polyline points="${points.join(' ')}" fill="none" stroke="#111827" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"/></svg>`),
  )
    .png({ palette: true, colours: 8 })
    .toBuffer()
  // The prefix makes the value usable directly as an image source; it is stored along with the
  // Base64 part.
  return `data:image/png;base64,${picture.toString('base64')}`
}
