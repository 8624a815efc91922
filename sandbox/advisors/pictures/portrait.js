// biome-ignore-all format: outlines are easier to compare in rows
// biome-ignore-all lint/style/useTemplate: sums of shapes read better than shapes within a text
/**
 * Portraits of people who don't exist, drawn as SVG. The same seed always gives the same face.
 *
 *   portrait('advisor-17')                    → '<svg …>…</svg>', square, fills a circle or a rectangle
 *   portrait('advisor-17', { man: false })    → the same, but a woman; any trait of `traits` can be held like this
 *
 * All coordinates are those of a head that looks at us: x 0 is its middle, y 44 the skull, 93 the eyes, 119 the mouth, 134 the chin.
 */

import { Dice } from '../../dice.ts'

// ---------------------------------------------------------------- colours
/** base, shade, line, lips, blush */
const SKIN = [
  ['#F7DCC8', '#EBBFA3', '#C0836A', '#CC7068', '#F0907C'], ['#F2CBAE', '#E2AD8A', '#B5765A', '#C2635B', '#E88670'],
  ['#E9B894', '#D59B74', '#A66A4C', '#B65A50', '#DF7C60'], ['#DEA67E', '#C78860', '#935A3C', '#A95046', '#D46E54'],
  ['#D3A078', '#B8835C', '#87583B', '#A35045', '#C76A50'], ['#C08258', '#A4683F', '#74442B', '#95463D', '#B75A40'],
  ['#A06641', '#865131', '#5A321F', '#8A4038', '#A84A36'], ['#7F4C30', '#693C25', '#422315', '#83403A', '#93432F'],
  ['#613A27', '#4E2D1E', '#2E1910', '#7C3C38', '#7F3A28'],
];
/** base, light, dark */
const HAIR = {
  black: ['#2A2324', '#4B403F', '#1B1718'], espresso: ['#3D2A24', '#60463B', '#2B1D18'], brown: ['#5B3D2E', '#7E5943', '#452D22'],
  chestnut: ['#7B4A32', '#A06A4A', '#5F3725'], auburn: ['#8F4628', '#B76A45', '#6F341D'], honey: ['#A97F50', '#C9A473', '#87623C'],
  blond: ['#D1AC72', '#E7CB9A', '#B18B53'], pepper: ['#6F6A69', '#989391', '#545050'], grey: ['#A09C99', '#C2BFBB', '#817D7A'], silver: ['#D2CFCA', '#ECEAE6', '#AFABA6'],
};
/** base, light, dark: the app's palette, as cloth */
const CLOTH = {
  green: ['#286850', '#34886C', '#1E4C37'], orange: ['#C8522B', '#DB6F49', '#9E3E1F'], purple: ['#905BA7', '#A77BBB', '#6F4382'], teal: ['#2F8E8C', '#4DAAA7', '#216866'],
  sand: ['#E6D8C6', '#F4ECE2', '#C5B199'], ink: ['#34393B', '#4D5456', '#212426'], salmon: ['#EE9A7E', '#F6BBA6', '#D0775A'], white: ['#FAF7F2', '#FFFFFF', '#D3C8BA'], sage: ['#8BCAB8', '#B0DCCF', '#61A793'],
};
/** wall, light on the wall */
const WALL = { mint: ['#D3EAE3', '#E9F5F1'], sand: ['#EBDDCD', '#F6EFE7'], lilac: ['#DFD0E7', '#EFE6F3'], salmon: ['#F4D3C5', '#FAE7DF'], teal: ['#C3E7E5', '#E0F4F3'], sage: ['#A9D6C8', '#C9E6DD'] };
/**
 * Used for ear studs, for the chain of the boat neck and as one of the glasses frames for darker
 * skins.
 */
const GOLD = '#D9A75C';

// ---------------------------------------------------------------- pen
const f = n => String(+n.toFixed(1)).replace(/^(-?)0\./, '$1.');
/**
 * Opacity is written only when it is below 1, which keeps the text short.
 */
const P = (d, fill, o = 1) => `<path d="${d}" fill="${fill}"${o < 1 ? ` opacity="${o}"` : ''}/>`;
/**
 * Line ends are round because the root element in `portrait` says so. That is what makes a line of
 * length .1 a dot as wide as its stroke: freckles and ear studs are drawn that way.
 */
const L = (d, stroke, w, o = 1) => `<path d="${d}" fill="none" stroke="${stroke}" stroke-width="${w}"${o < 1 ? ` opacity="${o}"` : ''}/>`;
const C = (x, y, r, fill) => `<circle cx="${f(x)}" cy="${f(y)}" r="${f(r)}" fill="${fill}"/>`;
/**
 * Keeps the order and the corner marks of the points. `mirror` therefore reverses the half before
 * flipping it, so that the outline runs on from bottom to top; it also drops points with x 0,
 * which would otherwise stand there twice.
 */
const flip = pts => pts.map(([x, y, c]) => [-x, y, c]);
/** The whole outline from its right half, top to bottom. */
const mirror = half => [...half, ...flip(half.slice().reverse().filter(p => p[0]))];
/** A smooth path through points [x, y]; [x, y, 1] is a corner. */
function S(pts, closed = true) {
  // A closed path finds its neighbours around the end, so the first point follows the last. An
  // open one repeats its end points instead, which lets the curve start and stop without bending
  // towards the far end.
  const n = pts.length, at = i => pts[closed ? (i + n) % n : Math.max(0, Math.min(n - 1, i))];
  let d = `M${f(pts[0][0])} ${f(pts[0][1])}`;
  for (let i = 0; i < (closed ? n : n - 1); i++) {
    // The curve runs from `b` to `c`. `a` and `e` are the points before and after, and only decide
    // the direction in which it leaves and arrives.
    const [a, b, c, e] = [at(i - 1), at(i), at(i + 1), at(i + 2)];
    const third = Math.hypot(c[0] - b[0], c[1] - b[1]) / 3;
    // A control point lies a third of the way's length from its end, parallel to the line between
    // that end's neighbours. Points at x -30, 0, 30 and 60 on one level give control points at 10
    // and 20 for the middle piece, a straight line. The 1 avoids a division by zero when both
    // neighbours are the same point.
    const pull = (p, q) => { const l = Math.hypot(q[0] - p[0], q[1] - p[1]) || 1; return [(q[0] - p[0]) / l * third, (q[1] - p[1]) / l * third]; };
    // A corner gets no pull at all, so the curve can arrive and leave in different directions.
    // Only the marked end is sharp; the other end stays smooth.
    const u = b[2] ? [0, 0] : pull(a, c), v = c[2] ? [0, 0] : pull(b, e);
    d += `C${f(b[0] + u[0])} ${f(b[1] + u[1])} ${f(c[0] - v[0])} ${f(c[1] - v[1])} ${f(c[0])} ${f(c[1])}`;
  }
  return d + (closed ? 'Z' : '');
}

// ---------------------------------------------------------------- hair
const both = half => [S(half), S(flip(half))];
/**
 * The right half of a skull of hair, from the crown down to the side of the head at y 73, to be
 * continued by the style. `cap(32, 43)` gives 0 32, 20.5 35.6, 36.4 50 and 43 73. A larger `top`
 * lies flatter on the head, a larger `side` stands off further.
 */
const cap = (top, side) => [[0, top], [20.5, top + 3.6], [side - 6.6, top + 18], [side, 73]];
/**
 * Points on an ellipse, `to` degrees to each side of the top, from left to right. The radius
 * changes by 1.8 percent in a fixed turn of smaller, exact, larger, so the hair looks uneven but
 * the same seed still gives the same picture. In `ring(41, 41, 68, 82, 11)` the sixth point is the
 * top one, at x 0.
 */
const ring = (rx, ry, cy, to, n) => Array.from({ length: n }, (_, i) => { const t = (2 * i / (n - 1) - 1) * to * Math.PI / 180, k = 1 + (i * 7 % 3 - 1) * .018; return [rx * k * Math.sin(t), cy - ry * k * Math.cos(t)]; });
/** Adds a bump between neighbours: the edge of curly hair. */
const bumpy = (pts, h) => pts.flatMap((p, i) => { const q = pts[(i + 1) % pts.length], l = Math.hypot(q[0] - p[0], q[1] - p[1]); return p[2] || q[2] || l < 5 ? [p] : [p, [(p[0] + q[0]) / 2 + (q[1] - p[1]) / l * h, (p[1] + q[1]) / 2 - (q[0] - p[0]) / l * h]]; });
/**
 * Puts all the small loops into one path, so a head of curls costs a single element.
 */
const curl = (at, c) => L(at.map(([x, y]) => `M${x} ${y}q4-5 8 0t-5 3.6`).join(''), c, 1.5, .55);

/** Each style, given its colours: `back` is drawn behind the neck, `d` are the outlines in front, `x` lies over them; `ears` show, `low` moves tall hair down. */
const STYLES = {
  // Two halves that meet at a parting in the middle. Each outline goes down the outside to y 190
  // and returns along the inside at about x 35, which leaves the face free; a style whose inner
  // edge moves inwards starts covering the eyes.
  straight: ([, l, d]) => ({ back: P(S(mirror([...cap(32, 43), [46, 120], [50, 152], [48, 190], [0, 194]])), d),
    d: both([[0, 30.4, 1], ...cap(30.4, 43.5).slice(1), [46, 112], [51, 150], [51, 190, 1], [39, 186], [35.5, 148], [34.5, 118], [35.5, 92], [32, 72], [19, 57], [0, 46, 1]]),
    x: L('M-7 37Q-31 44-38 70-40 96-41 140M7 37Q31 44 38 70 40 96 41 140M-3 42Q-26 54-35 74', l, 1.6, .55) }),
  // The parting is at x 10, off the middle, so the two sides are written out separately instead of
  // mirrored. Both start from the same two corners, which keeps the parting closed.
  wavy: ([, l, d]) => ({ back: P(S(mirror([...cap(32, 45), [48, 96], [49, 116], [54, 146], [50, 180], [0, 186]])), d),
    d: [S([[10, 45, 1], [7, 30.6, 1], [-17, 31.5], [-36, 45], [-46, 68], [-47.5, 86], [-53, 103], [-50, 121], [-56, 140], [-52, 158], [-55, 180], [-42, 186, 1], [-38, 168], [-42, 150], [-35, 134], [-39, 116], [-34.5, 98], [-35, 82], [-26, 66], [-8, 56]]),
      S([[10, 45, 1], [7, 30.6, 1], [22, 33.5], [38, 47], [46, 70], [48, 88], [54, 106], [50, 124], [56, 142], [52, 160], [55, 180], [41, 186, 1], [38, 166], [42, 148], [34, 132], [38, 114], [34.5, 98], [35.5, 82], [30, 64], [20, 52]])],
    x: L('M10 45Q9 37 7.4 32', d, 1.2, .5) + L('M5 38Q-24 40-39 68-42 88-45 104-42 122-48 140-45 156M14 39Q35 48 41 74 41 92 46 107 43 124 49 142M4 43Q-18 48-33 70', l, 1.6, .55) }),
  bob: ([, l, d]) => ({ back: P(S(mirror([...cap(32, 45), [46, 112], [38, 132], [0, 134]])), d),
    d: [S([[10, 45, 1], [7, 30.6, 1], [-18, 32.5], [-37, 47], [-46, 72], [-48.5, 100], [-46, 122], [-36, 135, 1], [-31, 128], [-33, 110], [-35, 92], [-32, 74], [-18, 60]]),
      S([[10, 45, 1], [7, 30.6, 1], [22, 33.5], [38.5, 48], [46, 72], [48.5, 100], [46, 122], [36, 135, 1], [31, 128], [33.5, 110], [35.5, 92], [33, 72], [24, 56]])],
    x: L('M10 45Q9 37 7.4 32', d, 1.2, .5) + L('M4 38Q-26 42-38 70-42 96-40 122M14 38Q34 48 40 74 43 98 41 118M3 43Q-20 50-33 74', l, 1.6, .55) }),
  // One shape over the whole forehead. Its lower edge at y 76 to 80 ends just above the brows,
  // which are set at about 81.6.
  fringe: ([, l, d]) => ({ back: P(S(mirror([...cap(32, 45), [47, 122], [49, 148], [44, 168], [0, 172]])), d),
    d: [S(mirror([...cap(29.6, 45.5), [48, 110], [50, 146], [45, 168, 1], [37, 154], [35, 126], [36, 98], [34, 80, 1], [18, 77], [0, 76]]))],
    x: L('M-8 40Q-15 56-16 72M3 39Q5 56 4 71M14 41Q23 56 24 72M-22 42Q-40 60-42 92-42 120-43 146M24 43Q40 60 42 92 42 120 43 146', l, 1.6, .5) }),
  pixie: ([, l, d]) => ({ ears: 1, back: P(S(mirror([...cap(34, 40), [39, 90], [34, 106], [0, 112]])), d),
    d: [S([[-37.5, 93, 1], [-42, 72], [-37, 48], [-19, 32], [7, 28.6], [29, 36], [41, 55], [41, 78], [37.5, 94, 1], [34, 80], [27, 68], [12, 70], [-10, 66], [-22, 60], [-31, 74]])],
    x: L('M-26 46Q-6 34 14 42 30 52 34 68M-24 54Q-4 44 12 52 24 58 28 64M-34 62Q-32 50-24 42', l, 1.6, .6) }),
  lowBun: ([, l, d]) => ({ ears: 1, back: C(17, 124, 17, d) + P(S(mirror([...cap(34, 39), [34, 110], [0, 118]])), d),
    d: [S([[6, 46, 1], [4, 31.4, 1], [-18, 34], [-35, 49], [-40.5, 73], [-37, 95, 1], [-33.5, 78], [-20, 61]]), S([[6, 46, 1], [4, 31.4, 1], [20, 34.4], [35.5, 49], [40.5, 73], [37, 95, 1], [34, 78], [24, 58]])],
    x: L('M6 46Q5.6 38 4.4 33', d, 1.2, .5) + L('M0 38Q-24 42-35 70M10 39Q30 47 36 70', l, 1.6, .55) }),
  // `low` is needed for the knot: its top is at y 9, and `draw` moves the figure up by 15, which
  // would cut off 6 units. Lowering by 6 brings it to the edge of the picture.
  topKnot: ([b, l, d]) => ({ ears: 1, low: 6, back: P(S(mirror([...cap(34, 39), [34, 108], [0, 116]])), d) + C(0, 23, 14, b) + L('M-9 21Q0 13 10 20M-10 28Q0 20 11 27', l, 1.6, .55),
    d: [S(mirror([...cap(31.6, 40.5), [37, 95, 1], [34, 78], [22, 59], [0, 53]]))], x: L('M-28 62Q-20 44-4 36M28 62Q20 44 4 36M-14 55Q-9 43-1 36M14 55Q9 43 1 36', l, 1.6, .5) }),
  // The outline goes around the outside as a ring and comes back along the face, and `bumpy`
  // roughens both. Points closer than 5 units get no bump.
  curls: ([, l, d]) => ({ low: 2, back: P(S(mirror([...cap(32, 46), [49, 104], [45, 136], [30, 146], [0, 142]])), d),
    d: [S(bumpy([...ring(51, 52, 80, 142, 20), [33, 116], [36, 100], [35, 84], [28, 68], [16, 61], [2, 58], [-14, 62], [-28, 70], [-35, 84], [-36, 100], [-33, 116]], 2.6))],
    x: curl([[-46, 66], [-36, 49], [-20, 39], [-2, 36], [16, 39], [30, 50], [37, 66], [39, 88], [38, 110], [-47, 88], [-47, 110], [-26, 55], [-8, 49], [10, 50], [23, 60]], l) }),
  afro: ([b, l]) => ({ ears: 1, low: 4, back: P(S(bumpy(ring(51, 49, 67, 148, 26), .9)), b) + L([[-38, 48], [-27, 36], [-12, 29], [6, 27], [22, 33], [35, 45], [-43, 66], [42, 64], [-44, 86], [43, 84], [-20, 46], [0, 40], [18, 48]].map(([x, y]) => `M${x - 3} ${y + 1}q3-4 6-.6`).join(''), l, 1.6, .55),
    d: [S(mirror([[0, 40], [22, 42], [37, 58], [39, 78], [36, 94, 1], [33.5, 76], [22, 60], [0, 56]]))] }),
  // Six links, each 11 units lower, .8 further in and a little smaller than the one before, so the
  // last stands at 36 184. They are part of `x` because the braid has to lie over the clothes;
  // `back` would put it behind the neck.
  braid: ([b, l, d]) => ({ back: P(S(mirror([...cap(33, 41.5), [37, 114], [0, 122]])), d),
    d: [S([[12, 46, 1], [9, 31, 1], [-18, 32.6], [-36, 48], [-42.5, 73], [-41, 98], [-37, 114, 1], [-35, 96], [-34, 78], [-18, 61]]), S([[12, 46, 1], [9, 31, 1], [24, 35], [38, 50], [42.5, 74], [42, 100], [45, 122], [38, 130, 1], [33, 118], [35.5, 94], [33, 72], [26, 56]])],
    x: [0, 1, 2, 3, 4, 5].map(i => `<g transform="translate(${f(40 - i * .8)} ${129 + i * 11}) scale(${f(1 - i * .05)})">${P('M0-8C9-7 10 2 1 8-3 3-4-4 0-8Z', b) + P('M0-8C-9-7-10 2-1 8 3 3 4-4 0-8Z', d)}</g>`).join('') + L('M8 38Q-22 41-36 70M16 38Q33 48 38 74 39 96 41 118', l, 1.6, .55) }),
  // Each strand is given as side, x at the top, x at the end and y of the end. It is 9.2 wide at
  // the end and closed by an arc of half that, 4.6. The arc's direction flag depends on the side,
  // since the two sides are drawn in opposite directions and both ends must bulge downwards.
  locs: ([, l, d]) => ({ back: P(S(mirror([...cap(32, 43), [48, 130], [50, 190], [0, 192]])), d),
    d: [...[[1, 42.5, 49, 164], [1, 39.5, 41, 182], [-1, 42.5, 49, 168], [-1, 39.5, 41, 186]].map(([s, from, to, y]) => `M${f(s * from)} 80Q${f(s * to)} 118 ${s * to} ${y}a4.6 4.6 0 0 ${s > 0 ? 1 : 0} ${f(-s * 9.2)} 0Q${f(s * (to - 9.2))} 118 ${f(s * (from - 8))} 80Z`), S(mirror([...cap(30, 43.5), [42.5, 88], [39, 98, 1], [35, 78], [22, 60], [0, 53]]))],
    x: L('M-4 36Q-26 42-38 66M4 36Q26 42 38 66M-3 42Q-20 48-31 66M3 42Q20 48 31 66', l, 1.4, .5) + L('M-39 96Q-41.6 130-41.4 166M39 96Q41.6 130 41.4 162', d, 1.6, .7) }),
  ponytail: ([, l, d]) => ({ ears: 1, back: P(S([[10, 36, 1], [34, 31], [52, 44], [56, 74], [51, 104], [56, 132, 1], [44, 122], [38, 96], [36, 66]]), d) + P(S(mirror([...cap(34, 39), [33, 104], [0, 112]])), d),
    d: [S([[-37, 95, 1], [-40.5, 73], [-35.5, 49], [-19, 34], [0, 30.6], [20, 34], [36, 49], [40.5, 73], [37, 95, 1], [34, 78], [22, 60], [4, 54], [-14, 58], [-30, 72]])], x: L('M-32 64Q-14 42 20 40M-20 58Q0 46 26 46M30 66Q32 54 30 48', l, 1.6, .55) }),
  // Takes the cloth colours, the second argument, and leaves the hair's alone. `fill` makes `draw`
  // paint the front outline in cloth instead of hair; the black shape behind is what shows of the
  // hair at the neck.
  headwrap: (_, [c, l, d]) => ({ ears: 1, low: 5, fill: c, back: C(14, 25, 12, d) + C(-3, 22, 11, c) + P(S(mirror([[0, 40], [30, 44], [39, 66], [38, 92], [0, 100]])), HAIR.black[0]),
    d: [S([[-38, 82, 1], [-43.5, 62], [-37, 41], [-18, 28], [6, 26], [29, 33], [42.5, 50], [43, 70], [38, 82, 1], [28, 66], [0, 58], [-26, 64]])],
    x: P(S([[-40, 72, 1], [-26, 50], [0, 40], [27, 32, 1], [41.5, 48], [42, 58], [10, 54], [-22, 62]]), l, .7) + L('M-36 54Q-20 36 10 29M-30 64Q0 46 40 62', d, 1.4, .5) }),
  // The first outline is the cloth, the second the opening for the face. They are joined into one
  // text because the even-odd rule cuts a hole only within a single path; as two entries of `d`,
  // the opening would be painted over the face. `draw` also leaves out the hair's shade here, as
  // that path has no such rule and would darken the whole face.
  hijab: (_, [c, l, d]) => ({ fill: c, back: P(S(mirror([[0, 27], [26, 31], [45, 50], [50, 82], [50, 116], [60, 150], [72, 176], [62, 206], [0, 206]])), c),
    d: [S(mirror([[0, 27], [24, 31], [42, 48], [48, 78], [47, 112], [46, 142], [24, 160], [0, 164]])) + S(mirror([[0, 54], [18, 57], [29, 70], [32, 90], [30, 109], [20, 124], [0, 130.5]]))],
    x: P(S([[-46, 134, 1], [-20, 149], [10, 151], [47, 132, 1], [58, 156], [40, 180], [2, 188], [-36, 178], [-56, 158]]), l) + L('M-40 149Q-6 166 45 145M-34 163Q2 178 47 159M-24 41Q-38 56-40 84M8 34Q34 40 42 70', d, 1.5, .4) }),
  // Short styles may leave out `back`; `draw` puts an empty text in its place.
  sidePart: ([, l]) => ({ ears: 1, d: [S([[-36, 94, 1], [-39.5, 80], [-38.6, 61], [-29, 42], [-11, 32], [9, 29], [28, 37], [39, 55], [39.5, 80], [36, 94, 1], [34, 82], [32.5, 70], [26, 62], [8, 62], [-12, 58], [-21, 51, 1], [-27, 62], [-33, 74], [-34, 84]])],
    x: L('M-19 48Q0 34 22 42 34 50 36 62M-16 53Q4 44 22 52M-34 66Q-32 54-25 46', l, 1.6, .5) }),
  crop: ([, l]) => ({ ears: 1, d: [S(mirror([[0, 36.6], [18, 40], [32.5, 53], [38, 74], [36, 92, 1], [34, 80], [31.5, 70], [25, 61], [10, 58.5], [0, 58]]))], x: L('M-22 47Q-10 41 0 41M-30 58Q-27 52-22 48', l, 1.6, .35) }),
  quiff: ([, l]) => ({ ears: 1, d: [S([[-36, 94, 1], [-39, 78], [-38, 58], [-33, 42], [-21, 31], [0, 24.6], [21, 26], [34, 36], [38, 54], [39, 78], [36, 94, 1], [34, 82], [31, 66], [20, 57], [4, 60], [-14, 56], [-28, 62], [-33, 76]])],
    x: L('M-22 52Q-14 34 8 31M-8 54Q2 38 24 35M10 56Q20 46 32 45M-33 62Q-32 50-27 42', l, 1.7, .5) }),
  curlyTop: ([, l]) => ({ ears: 1, d: [S(bumpy([[-36, 94, 1], [-39, 80], ...ring(41, 41, 68, 82, 11), [39, 80], [36, 94, 1], [34, 80], [30, 68], [19, 61], [4, 60], [-10, 60], [-22, 63], [-32, 72]], 2.4))], x: curl([[-34, 52], [-22, 39], [-6, 34], [10, 36], [24, 46], [-14, 50], [2, 48]], l) }),
  swept: ([, l, d]) => ({ ears: 1, back: P(S(mirror([...cap(34, 40), [42, 98], [38, 119], [25, 130], [0, 132]])), d),
    d: [S(mirror([[0, 29.6], [18, 32.4], [33, 44], [41, 62], [40.5, 80], [36.5, 93, 1], [34, 80], [29, 65], [16, 54], [0, 57]]))], x: L('M-2 54Q-20 40-33 64-36 74-37 84M4 54Q22 40 33 64 36 74 37 84M-1 48Q-12 36-24 42M3 48Q14 36 24 42', l, 1.6, .5) }),
  receding: ([, l]) => ({ ears: 1, d: [S(mirror([[0, 38.4], [16, 40.6], [30, 50], [38, 66], [39.5, 82], [36, 96, 1], [34, 82], [31, 66], [24, 52], [10, 51], [0, 54]]))], x: L('M-14 46Q0 41 14 46M-35 72Q-34 62-30 56M35 72Q34 62 30 56', l, 1.5, .5) }),
  // Two patches at the sides and nothing on top. The white line is a gleam on the bare skull, as
  // for `bald`.
  horseshoe: () => ({ ears: 1, d: both([[35, 100, 1], [39, 92], [39.4, 80], [36.6, 68], [33.6, 66], [33, 74], [34, 86]]), x: L('M-14 52Q-22 56-25 64', '#fff', 2.4, .25) }),
  // The empty `d` is allowed: no front hair is painted, and `draw` leaves out the shade that hair
  // throws on the face.
  bald: () => ({ ears: 1, d: [], x: L('M-12 52Q-21 56-24 65', '#fff', 2.6, .25) }),
};

// ---------------------------------------------------------------- clothes
function clothes({ man, top, cloth: [c, l, d], under: [u, , ud] }, nw) {
  // `a` is half the width of the neckline, 4 wider than the neck: 23 for men and 19 for women.
  // Men's shoulders are 8 percent wider. The sides end at y 208, which lies below the picture's
  // edge even after the figure is moved up, so no hem shows.
  const k = man ? 1.08 : 1, a = nw + 4, side = [[43 * k, 157.5], [60 * k, 166.5], [69 * k, 183], [73 * k, 208, 1]];
  // Goes down the right side, up the left, and closes along `neck`. The points of `neck` must
  // therefore run from left to right; the other way round the outline would cross itself.
  const body = (neck, fill) => P(S([[a, 149.5, 1], ...side, ...flip(side).reverse(), [-a, 149.5, 1], ...neck]), fill);
  const round = [[-a * .62, 159], [0, 163.5], [a * .62, 159]];
  // One front panel of an open garment, for the right with `s` 1 and mirrored for the left with
  // -1. It goes down the shoulder, so `edge` has to lead from the hem back up to the neck.
  const half = (s, edge) => S([[s * a, 148.5, 1], ...side.map(([x, y, z]) => [s * x, y, z]), ...edge.map(([x, y, z]) => [s * x, y, z])]);
  const sleeves = L(`M${f(-50 * k)} 190Q${f(-47 * k)} 178 ${f(-50 * k)} 172M${f(50 * k)} 190Q${f(47 * k)} 178 ${f(50 * k)} 172`, d, 1.6, .5);
  // The tops are functions so that only the chosen one is built. The folds of the sleeves are
  // added to whichever it is, on top.
  return {
    crew: () => body(round, c) + L(S([[-a, 149.5], ...round, [a, 149.5]], false), l, 4),
    vneck: () => body([[0, 181, 1]], c) + L(`M${-a} 149.5L0 181 ${a} 149.5`, l, 3.4),
    shirt: () => body([[0, 172, 1]], c) + L('M0 172V208', d, 1.4, .6) + C(3.4, 186, 1.3, d) + [1, -1].map(s => P(S([[s * (nw - 1), 141, 1], [s * (nw + 7), 150, 1], [s * 15, 172, 1], [0, 170, 1], [s * 5, 160]]), l)).join('') + L(`M${nw + 7} 150L15 172 0 170-15 172${-nw - 7} 150`, d, 1, .4),
    // What is worn underneath is painted first as a whole body, then a panel for each side covers
    // it up to the opening. The right lapel is dark and the left one light, in keeping with the
    // shade on the face.
    blazer: () => body(round, u) + [1, -1].map(s => P(half(s, [[4, 208, 1], [9, 186], [a - 2, 158]]), c) + P(S([[s * a, 148, 1], [s * (a + 12), 158, 1], [s * (a + 6), 167, 1], [s * (a + 9), 172, 1], [s * 5, 206, 1], [s * 11, 180]]), s > 0 ? d : l)).join(''),
    turtle: () => body([[0, 148]], c) + P(`M${-nw - 1} 136Q0 147 ${nw + 1} 136L${nw + 3} 147Q${nw + 5} 152 ${nw + 10} 154 0 170 ${-nw - 10} 154 ${-nw - 5} 152 ${-nw - 3} 147Z`, l) + L(`M${-nw + 3} 143l-1 10M-6 146l-.6 11M6 146l.6 11M${nw - 3} 143l1 10`, d, 1.2, .35),
    wrap: () => body([[0, 180, 1]], d) + P(S([[-a, 149.5, 1], [-a * .5, 164], [10, 186], [26, 208, 1], ...flip(side).reverse()]), c) + L(S([[-a, 149.5], [-a * .5, 164], [10, 186], [26, 208]], false), l, 3.4) + L(`M${a} 149.5Q${f(a * .6)} 162 2 177`, l, 3.4),
    cardigan: () => body(round, u) + [1, -1].map(s => P(half(s, [[9, 208, 1], [13, 184], [a - 1, 162]]), c) + L(S([[s * a, 149.5], [s * (a - 1), 162], [s * 13, 184], [s * 9, 208]], false), l, 3.6)).join(''),
    shawl: () => body(round, c) + P(S([[-nw - 1, 144, 1], [-nw - 14, 152], [-nw - 15, 166], [-15, 180], [4, 184], [nw + 8, 175], [nw + 16, 160], [nw + 1, 144, 1], [11, 155], [0, 158], [-11, 155]]), u) + L(`M${-nw - 7} 153Q-8 172 ${nw + 8} 160M${-nw - 9} 163Q-6 180 ${nw + 4} 170M${nw + 3} 149Q10 162-2 163`, ud, 1.4, .5),
    boat: () => body([[-a * 1.1, 156], [0, 166], [a * 1.1, 156]], c) + L(`M${-nw - 1} 147Q-9 168 0 170.5 9 168 ${nw + 1} 147`, GOLD, 1.3) + C(0, 171.5, 2.6, GOLD),
  }[top]() + sleeves;
}

// ---------------------------------------------------------------- face
const EYES = { // white, lid, iris
  round: ['M-5.8.8Q-3-3.9 0-3.9 4-3.8 5.9.9 3 3.3 0 3.3-3.4 3.3-5.8.8Z', 'M-6.2 1.2Q-3.2-4.4 0-4.4 4.2-4.3 6.6.4', 3.4],
  soft: ['M-6 1Q-3.2-3.2.2-3.2 4.2-3 6.2 1.2 3 3 0 3-3.4 3-6 1Z', 'M-6.4 1.4Q-3.4-3.7.2-3.7 4.5-3.5 6.9.7', 3.2],
  slim: ['M-6.2 1.2Q-2.8-2.6.6-2.7 4.4-2.6 6.4.4 3 2.6 0 2.6-3.6 2.7-6.2 1.2Z', 'M-6.6 1.6Q-3-3.2.6-3.2 4.8-3.1 7-.1', 2.9],
};
/**
 * `t.brow` is the place in these pairs, so a third shape must be added for both and then offered
 * in `traits`.
 */
const BROWS = {
  man: ['M-8-1.2Q-1.5-4.6 4-3.4 7.6-2.4 9.4 1.8 5.4-.2 2 0-3.4.2-7.8 2.4-9 .6-8-1.2Z', 'M-8-1.6Q-1-3.4 4-2.8 7.6-2 9.4 1.4 5.4.6 2 .8-3.4 1-7.8 2-9 .2-8-1.6Z'],
  woman: ['M-7.6-.4Q-1.4-4.2 3.6-3.2 7.2-2.2 9 1.8 5.2-.8 2.4-.9-2.8-.9-7.4 1.8-8.4.8-7.6-.4Z', 'M-7.6-.8Q-1-3 3.6-2.6 7-2 9 1 5.2-.2 2.4-.2-2.8-.2-7.4 1.4-8.4.4-7.6-.8Z'],
};
/** jaw, half the chin, bottom of the chin, cheeks */
const FACES = { oval: [27.5, 11.5, 133, 33.6], round: [30.5, 13.5, 131.5, 34.6], heart: [26, 10, 133, 33.4], long: [27.5, 12, 136, 33], square: [30.5, 14.5, 133.5, 34] };

/**
 * Turns finished traits into the content of the picture. Each part is built as text first and only
 * put in order at the end, since SVG paints later elements over earlier ones. `id` goes into the
 * names of the gradient and the clip path, which have to differ between faces on the same page.
 */
function draw(t, id) {
  const [base, shade, line, lip, blush] = SKIN[t.skin], hair = HAIR[t.hair], { man, age, turn, smile } = t;
  let [jaw, chin, low, cheek] = FACES[t.face];
  // Makes the same four face shapes heavier for men: an oval jaw goes from 27.5 to 29.5, and the
  // chin from 133 down to 134.5. The beard and the shade on the neck use these changed values, so
  // this has to come first.
  if (man) { jaw += 2; chin += 2.5; low += 1.5; }
  const nw = man ? 19 : 15, sides = [-1, 1];
  const outline = S(mirror([[0, 44], [19, 48], [31, 62], [34.6, 80], [cheek, 99], [jaw, 115], [chin, low - 3], [0, low]]));
  const style = STYLES[t.style](hair, CLOTH[t.wrapCloth]);

  const neck = P(`M${-nw} 108V140C${-nw} 152-26 156-46 162L-52 206H52L46 162C26 156 ${nw} 152 ${nw} 140V108Z`, base) + P(`M${-nw} 114V${low - 4}Q-4 ${low + 16} ${nw} ${low + 3}V114Z`, shade);
  const ears = `<ellipse cx="-34.6" cy="96" rx="5" ry="8.6" fill="${base}"/><ellipse cx="34.6" cy="96" rx="5" ry="8.6" fill="${shade}"/>` + L('M-36 92Q-38 95-35.6 99M36 92Q38 95 35.6 99', line, 1, .5);
  // Half-transparent shade over the right side of the face. The right ear is painted in the shade
  // colour too, so that the light seems to come from the left.
  const farSide = P(S([[19, 48, 1], [31, 62], [34.6, 80], [cheek, 99], [jaw, 115], [chin, low - 3], [1, low, 1], [15, 125], [24.6, 110], [28, 92], [27, 70]]), shade, .5);
  const cheeks = `<radialGradient id="b${id}"><stop stop-color="${blush}" stop-opacity="${man ? .26 : .36}"/><stop offset="1" stop-color="${blush}" stop-opacity="0"/></radialGradient>` + sides.map(s => `<ellipse cx="${f(s * 21 + turn)}" cy="106" rx="11" ry="8.5" fill="url(#b${id})"/>`).join('') +
    (t.freckles ? L([[-24, 102], [-19, 105], [-14, 102], [-21, 108], [14, 103], [19, 105], [24, 102], [21, 109], [-3, 101], [4, 103]].map(([x, y]) => `M${f(x + turn)} ${y}v.1`).join(''), line, 1.3, .5) : '');
  // Age 1 brings faint folds beside the mouth; age 2 makes them stronger and adds a line across
  // the forehead.
  const folds = age ? L(sides.map(s => `M${f(s * 8.6 + turn)} 109.4Q${f(s * 14 + turn)} 112 ${f(s * 15.6 + turn)} 117`).join('') + (age > 1 ? `M${f(turn - 10)} 70Q${f(turn)} 68 ${f(turn + 10)} 70` : ''), line, 1.1, age > 1 ? .5 : .3) : '';

  const [white, lid, r] = EYES[t.eyes];
  // One eye is drawn and mirrored by `scale(s 1)`. Whatever should move the same way in both eyes
  // is multiplied by `s` to undo that: the iris follows the turn of the head, and the highlight
  // sits 1.2 to the left of the middle in both.
  const eyes = sides.map(s => `<g transform="translate(${f(s * t.gap + turn)} 93.5) scale(${s} 1)">` + P(white, '#FFFCF8') + C(s * turn * .25, -.2, r, t.iris) + C(s * turn * .25, -.2, 1.6, '#1B1210') + C(-s * 1.2, -1.5, 1, '#fff') +
    L(lid + (man ? '' : 'Q7.6.6 8.4-.8'), '#2A1B15', man ? 1.5 : 1.8) + (t.eyes === 'slim' ? '' : L('M-5-5.2Q-1-7.9 5-4.6', line, 1, .45)) +
    (age ? L('M-3.8 5.8Q.4 7.4 4.6 5.2' + (age > 1 ? 'M9.6 0l2.8-1.4M9.8 2.2l3 .6' : ''), line, 1, age > 1 ? .45 : .3) : '') + '</g>' +
    `<g transform="translate(${f(s * (t.gap + .4) + turn)} ${f(81.6 + t.lift)}) scale(${s} 1)">` + P(BROWS[man ? 'man' : 'woman'][t.brow], hair[2], .9) + '</g>').join('');
  // A turned head is suggested by moving the features, while the outline stays. What stands out
  // more moves further: with a turn of 2, eyes and cheeks move by 2, the mouth by 2.2 and the nose
  // by 2.6.
  const nose = `<g transform="translate(${f(turn * 1.3)} 0) scale(${t.nose} 1)">` + P('M1.6 92Q2.8 101 5.8 105.6 6 109.4.6 110 3 104 1.6 92Z', shade, .7) + L('M-4.4 108Q-2.2 110.6 0 110.2 2.2 110.6 4.4 108', line, 1.4) + '</g>';
  const mouth = `<g transform="translate(${f(turn * 1.1)} ${smile ? 118.6 : 119.4}) scale(${t.mouth} 1)">` + (smile
    ? P('M-12-2.2Q-5-3.6-1.8-3.2 0-2.4 1.8-3.2 5-3.6 12-2.2 7.6 7.6 0 7.6T-12-2.2Z', lip, man ? .6 : 1) + P('M-10.2-1Q-4 .2 0 .2T10.2-1Q6.4 4.9 0 4.9T-10.2-1Z', '#FFFDFA') + L('M-12.8-3.2Q-12.2-2.2-11-1.4M12.8-3.2Q12.2-2.2 11-1.4', line, 1.1)
    : P('M-10.6-1.6Q-4.6-4-1.8-3.6 0-2.6 1.8-3.6 4.6-4 10.6-1.6 5 1.2 0 1.2-5 1.2-10.6-1.6Z', man ? shade : lip) + P('M-9.6-1.2Q-4.6 1 0 1T9.6-1.2Q5.8 5.6 0 5.6T-9.6-1.2Z', lip, man ? .45 : .82) + L('M-11.8-2.6Q-10.6-1.4-9-.9-4.4 1 0 1T9-.9Q10.6-1.4 11.8-2.6', man ? line : '#8E3F3C', 1.2)) + '</g>';

  // The thickness of a grown beard. Goatee, moustache and no beard have none, and the branches
  // below rely on that undefined.
  const b = { full: 4, short: 1.2, stubble: .4 }[t.beard];
  // Thickness pushes the edge outwards: on a man's oval face with the chin at 134.5, a full beard
  // reaches 142.3 and stubble about 136.5. Below 1 it is painted at .26 opacity, and above 1 it
  // gets strands. Anything that is neither in the table nor a goatee becomes a moustache, so a new
  // kind needs its own branch or a thickness.
  const beard = !t.beard ? '' : b
    ? P(S(mirror([[0, 112.6], [7, 111.2], [15, 112.5], [25, 111], [32, 101], [35, 88, 1], [cheek + .6 + b * .3, 100], [jaw + 1 + b * .5, 116], [chin + 3 + b * .8, low - 2 + b], [0, low + 1.4 + b * 1.6]])), hair[0], b < 1 ? .26 : 1) + (b > 1 ? L(`M-20 122Q-17 132-8 ${f(low + b)}M20 122Q17 132 8 ${f(low + b)}M0 129V${f(low + b)}`, hair[1], 1.4, .4) : '')
    : t.beard === 'goatee' ? P(S(mirror([[0, 112.6], [7, 111.2], [15, 114], [16, 124], [10, low], [0, low + 2]])), hair[0])
      : P('M0 112.4Q7 109.6 14.6 116.4 15.4 118.6 13 118.4 6 116.6 0 116.2-6 116.6-13 118.4-15.4 118.6-14.6 116.4-7 109.6 0 112.4Z', hair[0]);

  // the hair throws a soft shade on the face
  const cast = style.d.length && t.style !== 'hijab' ? `<clipPath id="f${id}"><path d="${outline}"/></clipPath><g clip-path="url(#f${id})"><path transform="translate(1 3.4)" d="${style.d.join('')}" fill="${line}" opacity=".28"/></g>` : '';
  // The even-odd rule matters where one entry of `d` holds two outlines; for the others it changes
  // nothing. `x` comes last so that its strands lie on the hair.
  const front = style.d.map(d => `<path d="${d}" fill="${style.fill ?? hair[0]}" fill-rule="evenodd"/>`).join('') + (style.x ?? '');
  // An earring may be drawn for someone whose hair hides the ears; it is then left out, or it
  // would float on the hair.
  const studs = t.earring && style.ears ? L('M-35.6 104.6v.1M35.6 104.6v.1', GOLD, 4.4) : '';
  // The head leans around a point at the base of the neck, 0 140, so that the chin hardly shifts
  // while the top of the head moves most.
  const [wall, light] = WALL[t.wall], tilt = `<g transform="rotate(${f(t.tilt)} 0 140)">`;
  // The wall comes first, then the figure, with x 0 moved to 82, the middle of 164. The hair at
  // the back and the head lean in separate groups with the same rotation, because neck and clothes
  // lie between them and stay upright. Within the head, the beard comes before nose and mouth so
  // as not to cover them, and the glasses come last.
  return P('M0 0H164V164H0Z', wall) + C(t.sun, 62, 62, light) + `<g transform="translate(82 ${-15 + (style.low ?? 0)})">` +
    tilt + (style.back ?? '') + '</g>' + neck + clothes(t, nw) + tilt + ears + P(outline, base) + farSide + cheeks + folds + beard + nose + mouth + eyes + cast + front + studs + (t.glasses ? glasses(t) : '') + '</g></g>';
}

function glasses({ glasses: kind, frame, turn, gap }) {
  // Sits on the eyes by using the same `gap` and `turn`. With a gap of 14 and no turn, the right
  // round lens goes from 3.8 to 25, and its arm starts at 25.6 and ends at 35 by the ear.
  const lens = s => kind === 'round' ? `M${f(s * (gap + .4) + turn - 10.6)} 94a10.6 10.6 0 1 0 21.2 0a10.6 10.6 0 1 0-21.2 0` : `M${f(s * (gap + .6) + turn - 11)} 88.4q0-2 2.4-2h17.2q2.4 0 2.4 2-.2 13.4-9.4 13.8h-3.2q-9.2-.4-9.4-13.8`;
  return `<path d="${lens(-1) + lens(1)}" fill="#fff" fill-opacity=".08" stroke="${frame}" stroke-width="1.9"/>` + L(`M${f(turn - 4)} 92Q${f(turn)} 89.6 ${f(turn + 4)} 92M${f(turn - 25.6)} 91.4L-35 89.6M${f(turn + 25.6)} 91.4L35 89.6`, frame, 1.9);
}

// ---------------------------------------------------------------- who it is
/** Families: traits that go together, so that every face is one that could be met. */
const PEOPLE = [
  { skin: [0, 1, 1, 2], hair: ['brown', 'chestnut', 'honey', 'blond', 'auburn', 'espresso'], eyes: ['round', 'soft'], iris: ['#54798A', '#5F7B57', '#7A5636', '#4A2F21'], woman: ['straight', 'wavy', 'bob', 'fringe', 'pixie', 'lowBun', 'curls', 'ponytail', 'braid'], man: ['sidePart', 'quiff', 'crop', 'swept', 'curlyTop', 'receding'] },
  { skin: [6, 7, 7, 8], hair: ['black', 'black', 'espresso'], eyes: ['round', 'soft'], iris: ['#3A241A'], woman: ['afro', 'curls', 'topKnot', 'locs', 'headwrap', 'braid', 'lowBun', 'bob', 'pixie'], man: ['crop', 'bald', 'curlyTop', 'crop'] },
  { skin: [0, 1, 2], hair: ['black', 'black', 'espresso'], eyes: ['slim'], iris: ['#3A241A'], woman: ['straight', 'bob', 'fringe', 'lowBun', 'ponytail', 'pixie'], man: ['sidePart', 'quiff', 'crop', 'swept'] },
  { skin: [3, 4, 5], hair: ['black', 'espresso'], eyes: ['round', 'soft'], iris: ['#3F281B', '#5B3E26'], woman: ['straight', 'wavy', 'braid', 'lowBun', 'hijab', 'ponytail'], man: ['sidePart', 'quiff', 'crop', 'receding', 'curlyTop'] },
  { skin: [2, 3, 4], hair: ['espresso', 'brown', 'chestnut', 'black'], eyes: ['round', 'soft'], iris: ['#4A2F21', '#6B4A2C'], woman: ['wavy', 'curls', 'straight', 'bob', 'fringe', 'topKnot'], man: ['sidePart', 'quiff', 'curlyTop', 'swept', 'receding'] },
];
/**
 * Styles for age 2, used in place of the family's own unless that one suits any age.
 */
const ELDER = { woman: ['pixie', 'bob', 'lowBun', 'curls', 'wavy'], man: ['receding', 'horseshoe', 'bald', 'sidePart', 'swept'] };

/** What the face of a seed is like; `hold` fixes single traits, such as { man: true, age: 2 }. */
function traits(seed, hold = {}) {
  // All chance comes from one `Dice` made from the seed, so the order of calls below is part of
  // every face. A call added, removed or moved changes the values drawn after it; a new trait
  // disturbs least when it is drawn last.
  const dice = new Dice(String(seed)), chance = p => dice.chance(p), pick = list => dice.pick(list), between = (a, b) => a + dice.roll() * (b - a);
  const drawn = Array.from({ length: 3 }, () => dice.roll()); // taken first, so that a held trait changes as little else as possible
  // Rolls below .36 give a man. For the age, .3 gives 0, .6 gives 1 and .9 gives 2. `??` lets held
  // values of `false` and 0 count.
  const man = hold.man ?? drawn[0] < .36, age = hold.age ?? (drawn[1] < .48 ? 0 : drawn[1] < .8 ? 1 : 2);
  // A held family that isn't in the list, or none, falls back to the drawn one.
  const who = PEOPLE[hold.family] ?? PEOPLE[Math.floor(drawn[2] * PEOPLE.length)];
  // Young and old hair colours are both drawn, though only one is used, so that the age doesn't
  // shift the draws that follow. The next line does the same with the styles.
  const skin = pick(who.skin), young = pick(who.hair), greying = chance(.4), old = pick(['silver', 'grey', 'silver', 'pepper']);
  const usual = pick(who[man ? 'man' : 'woman']), elder = pick(ELDER[man ? 'man' : 'woman']);
  // Age 2 takes the old colour. At age 1 only men can turn to pepper, and only when `greying` came
  // up; women of that age keep the young colour.
  const hair = age > 1 ? old : age && greying && man ? 'pepper' : young;
  // Headwrap, hijab, afro and curly top stay at any age; other styles give way to one from
  // `ELDER`.
  const style = age > 1 && !['headwrap', 'hijab', 'afro', 'curlyTop'].includes(usual) ? elder : usual;
  // Repeated entries make a choice more likely, green here. `light` is kept so that what is worn
  // underneath contrasts: dark colours under light cloth, light ones under dark.
  const cloth = pick(['green', 'orange', 'purple', 'teal', 'sand', 'ink', 'green', 'salmon', 'white', 'sage']), light = ['sand', 'white', 'salmon', 'sage'].includes(cloth);
  // Pale hair would fade into the pale mint and sand walls, so those two are left out for it
  // below.
  const bright = ['silver', 'blond', 'grey'].includes(hair);
  // Colours and shapes are kept as names or places in the tables and looked up later. Some draws
  // happen only under a condition, such as freckles for the two lightest skins at age 0, so
  // holding the age can still change traits further down.
  const t = {
    man, age, skin, hair, style, face: pick(Object.keys(FACES)), eyes: pick(who.eyes), iris: pick(who.iris), gap: between(13.8, 15), lift: between(-1, .8), brow: pick([0, 0, 1]), nose: between(.9, skin > 5 ? 1.3 : 1.12),
    mouth: between(.92, 1.06), smile: chance(.55), turn: between(-2.4, 2.4), tilt: between(-3.5, 3.5), freckles: skin < 2 && age < 1 && chance(.25),
    beard: man ? pick(['short', 'stubble', null, 'full', null, 'short', 'goatee', null, 'moustache']) : null,
    glasses: chance(.16 + age * .1) ? pick(['round', 'square']) : null, frame: pick(skin > 5 ? [GOLD, '#15181A', '#E6D8C6'] : ['#3A2A22', '#33383A', '#7B4A32', '#6F4382']), earring: !man && chance(.7),
    top: pick(man ? ['crew', 'shirt', 'blazer', 'turtle', 'cardigan', 'vneck', 'shirt'] : ['crew', 'vneck', 'shirt', 'blazer', 'turtle', 'wrap', 'cardigan', 'shawl', 'boat']),
    cloth, under: pick(light ? ['green', 'purple', 'ink', 'teal'] : ['white', 'sand', 'white']), wrapCloth: pick(['purple', 'green', 'teal', 'orange', 'sage', 'salmon']),
    wall: pick(bright ? ['sage', 'lilac', 'salmon', 'teal'] : Object.keys(WALL)), sun: pick([46, 104, 118]),
  };
  // What is held wins over what was drawn. `man`, `age` and `family` were already used above
  // because other traits depend on them; any other held trait replaces just its own value, so a
  // held hair colour leaves the wall as it was chosen for the drawn one.
  return { ...t, ...hold };
}

/** The portrait of a seed, as the text of an SVG picture. */
export function portrait(seed, hold) {
  // Derived from the finished traits instead of a counter, so the text for a seed stays the same
  // from call to call, while a held trait that changes the face also changes the id.
  const t = traits(seed, hold), id = new Dice(JSON.stringify(t)).between(0, 2 ** 32).toString(36); // several portraits may stand in one page
  // `cloth` and `under` turn from names into colours only here, after the id was made from the
  // names. `wrapCloth` stays a name, as `draw` looks it up itself. Without a width or height, the
  // picture takes the size of the place it is shown in.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 164 164" stroke-linecap="round" stroke-linejoin="round">${draw({ ...t, cloth: CLOTH[t.cloth], under: CLOTH[t.under] }, id)}</svg>`;
}
