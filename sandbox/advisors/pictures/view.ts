// biome-ignore-all format: shapes are easier to compare in rows

/** A look out of three windows: a landscape with one light behind it, and two things on the sills. */
export interface View {
  /**
   * Taken from the keys of the table below, so a landscape added there widens this type and joins
   * the list anyView picks from.
   */
  landscape: keyof typeof landscapes
  /**
   * More than a set of colours: 'night' is matched by name, for the stars in drawView and in
   * workplaceOf, which turns night to morning and every other hour to night.
   */
  hour: keyof typeof hours
  left: keyof typeof things
  right: keyof typeof things
  /** Where the light stands, from the left. */
  sun: number
}

const shape = (fill: string, d: string) => `<path fill="${fill}" d="${d}"/>`
const disc = (fill: string, x: number, y: number, r: number) => `<circle fill="${fill}" cx="${x}" cy="${y}" r="${r}"/>`
/**
 * Without fill="none" SVG would fill the open curve in black. The rounded ends are inherited from
 * the root element in drawView.
 */
const line = (stroke: string, width: number, d: string) => `<path fill="none" stroke="${stroke}" stroke-width="${width}" d="${d}"/>`

/** The sky, the wall around the windows, and the land from far to near. */
export const hours = {
  morning: { sky: '#E2F2EE', wall: '#F2E9DF', land: ['#B7DFD3', '#8BCAB8', '#61B59D', '#34886C'] },
  evening: { sky: '#F8CEC0', wall: '#F2E9DF', land: ['#F29170', '#8BCAB8', '#34886C', '#286850'] },
  night: { sky: '#286850', wall: '#DFD0E7', land: ['#34886C', '#286850', '#1E4C37', '#1E4C37'] },
}

type Land = readonly string[]

/**
 * Takes the foot, not the tip: x 30, y 140, height 44 puts the tip at 30, 96 and the base from
 * 16.8 to 43.2.
 */
const fir = (fill: string, x: number, y: number, height: number) => shape(fill, `M${x} ${y - height}l${height * .3} ${height}h${-height * .6}Z`)
/**
 * x and y are the top left corner of the wall. The roof overhangs by 4 on both sides: at 34, 120
 * with width 40 it runs from 30 to 78, with its ridge at 54, 100.
 */
const house = (x: number, y: number, width: number, wall: string, roof: string) =>
  shape(wall, `M${x} ${y}h${width}v90h${-width}Z`) + shape(roof, `M${x - 4} ${y}l${width / 2 + 4} ${-width * .5}l${width / 2 + 4} ${width * .5}Z`) + shape('#F2E9DF', `M${x + width * .3} ${y + 10}h${width * .16}v12h${-width * .16}ZM${x + width * .6} ${y + 10}h${width * .16}v12h${-width * .16}Z`)

/**
 * Functions, because the colours change with the hour. Later shapes paint over earlier ones, so
 * each string has to run from far to near.
 */
export const landscapes = {
  hills: ([a, b, c, d]: Land) =>
    shape(a!, 'M0 118Q70 84 140 108T360 96V200H0Z') + shape(b!, 'M0 136Q110 104 210 134T360 124V200H0Z') + shape(c!, 'M0 146Q60 130 150 152T360 146V200H0Z') + shape(d!, 'M180 200Q250 148 360 158V200Z'),
  sea: ([a, b, c, d]: Land) =>
    shape(a!, 'M200 112Q270 86 360 98V112Z') + shape(b!, 'M0 112H360V200H0Z') + shape(c!, 'M0 132H360V200H0Z') + shape('#FFFFFF', 'M168 84v34h-18ZM172 92v26h14Z') + shape(d!, 'M146 121h46l-7 8h-32ZM0 200Q30 148 120 158T200 200Z'),
  // The remainder varies the heights the same way each time: the back row starts 44, 61, 52, 69.
  // Both rows stand 2 below the top of the ground drawn after them, which hides their feet.
  forest: ([a, b, c, d]: Land) =>
    shape(a!, 'M0 112Q120 92 360 110V200H0Z') + [30, 62, 84, 118, 150, 196, 214, 258, 290, 330].map((x, i) => fir(b!, x, 140, 44 + i * 17 % 26)).join('') + shape(b!, 'M0 138H360V200H0Z') +
    [44, 100, 138, 180, 232, 274, 312].map((x, i) => fir(i % 2 ? d! : c!, x, 166, 52 + i * 13 % 24)).join('') + shape(d!, 'M0 164H360V200H0Z'),
  // Each snow cap repeats the tip of its peak, 66, 60 and 256, 50, so the two have to move
  // together.
  mountains: ([a, b, c, d]: Land) =>
    shape(a!, 'M-10 140L66 60L130 124L176 84L250 140Z') + shape('#FFFFFF', 'M66 60L84 78L74 84L64 78L50 78Z') + shape(b!, 'M140 150L256 50L370 150Z') + shape('#FFFFFF', 'M256 50L282 73L268 82L254 74L240 80L230 72Z') + shape(c!, 'M0 136Q120 120 220 140T360 136V200H0Z') + shape(d!, 'M0 156Q90 146 170 160T360 158V200H0Z'),
  // The walls are 90 tall and run on below the street; the last shape covers them from 166 down.
  roofs: ([a, b, c, d]: Land) =>
    shape(a!, 'M0 116Q90 92 190 108T360 100V200H0Z') + house(34, 120, 40, '#F8CEC0', c!) + house(86, 108, 34, '#B7DFD3', d!) + house(138, 124, 46, '#FFFFFF', '#905BA7') + house(196, 112, 36, '#F8CEC0', c!) + house(246, 126, 44, '#B7DFD3', d!) + house(300, 114, 34, '#FFFFFF', '#905BA7') + shape(b!, 'M0 166H360V200H0Z'),
  // Stems end at 154, and the blooms sit between 152 and 158 to stay on them.
  garden: ([a, b, c, d]: Land) =>
    shape(a!, 'M0 110Q150 92 360 112V200H0Z') + shape(b!, 'M0 130H360V200H0Z') + line('#432B20', 5, 'M80 146V118M286 150V112') + disc(c!, 80, 102, 22) + disc(d!, 92, 108, 14) + disc(d!, 286, 94, 26) + disc(c!, 276, 88, 16) +
    shape(c!, 'M0 148Q180 136 360 150V200H0Z') + [146, 160, 176, 190, 206, 222].map((x, i) => line(d!, 2.5, `M${x} 168v-14`) + disc(i % 2 ? '#F29170' : '#FFFFFF', x, 152 + i * 5 % 7, 4.5)).join(''),
}

/** Each stands on the point 0, 0. */
export const things = {
  plant: shape('#286850', 'M0-14Q-22-20-20-40Q-4-36 0-14Q-4-40 4-54Q14-36 0-14Q6-34 22-36Q20-16 0-14Z') + shape('#F29170', 'M-12-18H12L9 0H-9Z') + shape('#DB6F49', 'M3-18H12L9 0H2Z'),
  cup: shape('#FFFFFF', 'M-13-18H13V-10A10 10 0 0 1 3 0H-3A10 10 0 0 1-13-10Z') + line('#FFFFFF', 3.5, 'M13-14a5 5 0 0 1 0 9') + shape('#E6D8C6', 'M4-18H13V-10A10 10 0 0 1 3 0Q6-8 4-18Z'),
  books: shape('#905BA7', 'M-20-9H18V0H-20Z') + shape('#5FCAC8', 'M-16-18H20V-9H-16Z') + shape('#F8CEC0', 'M-18-25H12V-18H-18Z') + shape('#6F4382', 'M8-9H18V0H8Z'),
  cat: shape('#432B20', 'M-12 0Q-16-20-4-28L-5-42L2-36H8L15-42L14-27Q18-14 15 0Z') + line('#432B20', 5, 'M-10-3Q-26-2-22-16') + disc('#FFFFFF', 2, -30, 1.4) + disc('#FFFFFF', 9, -30, 1.4),
  cards: `<g transform="rotate(-12)">${shape('#6F4382', 'M-20-34H2V0H-20Z')}</g><g transform="rotate(8)">${shape('#FFFFFF', 'M-6-36H17V-2H-6Z')}${shape('#B7DFD3', 'M-2-22a7.5 7.5 0 0 1 15 0V-6H-2Z')}</g>`,
  flowers: line('#34886C', 2.5, 'M0-16Q-6-30-12-40M0-16V-48M0-16Q8-28 13-36') + disc('#F29170', -12, -42, 6) + disc('#F8CEC0', 0, -50, 6.5) + disc('#905BA7', 13, -38, 5.5) + shape('#FFFFFF', 'M-7-20H7Q5-14 9-8Q9 0 3 0H-3Q-9 0-9-8Q-5-14-7-20Z'),
}

/**
 * Left edges of windows 96 wide, with 12 between them. The things on the sills have their own
 * fixed places in drawView, 58 and 304, which don't follow a change here.
 */
const windows = [24, 132, 240]

/** As the text of an SVG picture, 360 by 200. */
export function drawView({ landscape, hour, left, right, sun }: View): string {
  const { sky, wall, land } = hours[hour]
  // The half circle of radius 48 lifts the top to 20. The bottom, 176, lies 2 below the upper edge
  // of the sill, so no gap shows.
  const arches = windows.map((x) => `M${x} 68a48 48 0 0 1 96 0V176H${x}Z`).join('')
  const stars = hour === 'night' ? [[50, 70], [84, 48], [160, 44], [204, 66], [268, 54], [310, 76], [176, 88]].map(([x, y], i) => disc('#F2E9DF', x!, y!, i % 2 ? 1.5 : 2.2)).join('') : ''
  // The sun comes after the stars and before the land, which can hide its lower part. Only this
  // group is clipped: a sun at 180 is centred in the middle window, while parts behind the wall
  // vanish. Sills and things follow unclipped, with 174 as the height the things stand on.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 360 200" stroke-linecap="round" stroke-linejoin="round">${shape(wall, 'M0 0H360V200H0Z')}
<clipPath id="windows"><path d="${arches}"/></clipPath>
<g clip-path="url(#windows)">${shape(sky, 'M0 0H360V200H0Z')}${stars}${disc('#C8522B', sun, 74, 20)}${landscapes[landscape](land)}</g>
${windows.map((x) => `<rect fill="#FFFFFF" x="${x - 3}" y="174" width="102" height="8" rx="3"/>`).join('')}
<g transform="translate(58 174)">${things[left]}</g><g transform="translate(304 174)">${things[right]}</g></svg>`
}
