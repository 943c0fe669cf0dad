/*
 * Draws the objects of the demonstration as SVG and has a picture of one stored when asked. The
 * strings are built once, when the module loads: `wheel` goes into the bicycle and the car, and
 * the bicycle into three entries of the table, so the shared shapes have to be defined above it.
 * An entry holds the colour of the wall, the colour of the floor and the drawing, and `pictureOf`
 * lays them over one another before it hands them to `scene`. Coordinates belong to a canvas 800
 * wide and 500 high.
 */
import type { FileRecord } from '../records/files';
import { scene } from './pictures';

/**
 * Draws a wheel of radius `r` around a centre: the tyre, a lighter rim at 0.88 of the radius, the
 * spokes and a hub. Each of the six lines crosses the whole wheel, so turns from 0 to 150 degrees
 * give twelve spokes. With a radius of 105 the rim lies at 92.4 and a spoke reaches 90.3 from the
 * centre, just to the rim's inner edge. The tyre and the hub grow with `r`, while rim and spokes
 * keep their widths of 5 and 3.
 */
const wheel = (x: number, y: number, r: number): string =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="none" stroke="#212529" stroke-width="${r / 9}"/><circle cx="${x}" cy="${y}" r="${r * 0.88}" fill="none" stroke="#adb5bd" stroke-width="5"/>
  ${[0, 30, 60, 90, 120, 150].map((turn) => `<path d="M${x - r * 0.86} ${y}h${r * 1.72}" stroke="#ced4da" stroke-width="3" transform="rotate(${turn} ${x} ${y})"/>`).join('')}<circle cx="${x}" cy="${y}" r="${r / 9}" fill="#495057"/>`;

/**
 * The frame starts and ends at the wheels' centres, (230, 350) and (570, 350), and its lower
 * corner (395, 350) is the centre of the crank, so these numbers must change together. The
 * close-ups reuse the drawing and depend on its coordinates too. Scaled by 2.4 and moved by (-170,
 * -520), the left wheel's centre lands at (382, 320), near the middle of the canvas; scaled by 3
 * and moved by (-560, -240), the saddle comes to about (373, 240).
 */
const BIKE = `${wheel(230, 350, 105)}${wheel(570, 350, 105)}<path d="M230 350l95-150h190l-120 150zM325 200l70 150M570 350l-62-185" fill="none" stroke="#e03131" stroke-width="15" stroke-linejoin="round"/>
  <path d="M325 200l-14-34M508 165h44" stroke="#343a40" stroke-width="11" stroke-linecap="round"/><path d="M272 160q40-18 78 0z" fill="#212529" stroke="#212529" stroke-width="14" stroke-linejoin="round"/><circle cx="395" cy="350" r="24" fill="#495057"/>`;

/** What stands or lies in the pictures of the demonstration: the wall, the floor and the thing itself. */
const THINGS = {
  bike: ['#d0ebff', '#ced4da', BIKE],
  bikeWheel: ['#d0ebff', '#ced4da', `<g transform="translate(-170 -520) scale(2.4)">${BIKE}</g>`],
  bikeSaddle: ['#d0ebff', '#d0ebff', `<g transform="translate(-560 -240) scale(3)">${BIKE}</g>`],
  sofa: [
    '#fff3bf',
    '#d9b38c',
    `<rect x="150" y="190" width="500" height="150" rx="34" fill="#0b7285"/><rect x="190" y="270" width="205" height="90" rx="16" fill="#1098ad"/><rect x="405" y="270" width="205" height="90" rx="16" fill="#1098ad"/>
    <rect x="118" y="250" width="74" height="140" rx="28" fill="#0b7285"/><rect x="608" y="250" width="74" height="140" rx="28" fill="#0b7285"/><path d="M165 390v30M635 390v30" stroke="#5c3d2e" stroke-width="14"/>`,
  ],
  guitar: [
    '#ffe8cc',
    '#a9744f',
    `<g transform="rotate(24 400 250)"><rect x="385" y="10" width="30" height="250" fill="#5c3d2e"/><rect x="374" y="-22" width="52" height="52" rx="8" fill="#3b2418"/><circle cx="400" cy="255" r="72" fill="#e8a04c"/><circle cx="400" cy="365" r="98" fill="#e8a04c"/>
    <circle cx="400" cy="290" r="32" fill="#3b2418"/><rect x="362" y="392" width="76" height="14" fill="#3b2418"/><path d="M392 10v390M400 10v390M408 10v390" stroke="#f8f9fa" stroke-width="2"/></g>`,
  ],
  crib: [
    '#e6fcf5',
    '#d9b38c',
    `<rect x="200" y="300" width="400" height="60" fill="#fff0f6"/><path d="${Array.from({ length: 11 }, (_, n) => `M${200 + n * 40} 170v220`).join('')}" stroke="#fff" stroke-width="12"/><path d="M190 170h420M190 380h420" stroke="#f1f3f5" stroke-width="20"/><path d="M190 150v290M610 150v290" stroke="#e9ecef" stroke-width="22"/>`,
  ],
  cake: [
    '#fff0f6',
    '#f8f0e3',
    `<ellipse cx="400" cy="405" rx="210" ry="26" fill="#fff"/><rect x="240" y="230" width="320" height="165" rx="20" fill="#8d5524"/><path d="M240 250q0-30 30-30h260q30 0 30 30v34q-20 34-40 0t-40 0-40 0-40 0-40 0-40 0-40 0-40 0z" fill="#fff5f5"/>${[290, 345, 400, 455, 510].map((x) => `<circle cx="${x}" cy="208" r="18" fill="#e03131"/>`).join('')}`,
  ],
  laptop: [
    '#e7f5ff',
    '#a9744f',
    `<rect x="230" y="120" width="340" height="225" rx="14" fill="#343a40"/><rect x="246" y="136" width="308" height="190" fill="#4dabf7"/><circle cx="480" cy="190" r="24" fill="#ffe066"/><path d="M246 326l90-90 70 60 50-40 98 70z" fill="#2b8a3e"/><path d="M180 395l50-50h340l50 50z" fill="#ced4da"/><rect x="180" y="394" width="440" height="13" rx="6" fill="#868e96"/>`,
  ],
  parking: [
    '#dee2e6',
    '#868e96',
    `<path d="M210 500l70-150M590 500l-70-150" stroke="#ffd43b" stroke-width="14"/><rect x="330" y="130" width="140" height="140" rx="18" fill="#1971c2"/><text x="400" y="237" font-family="DejaVu Sans, Arial, sans-serif" font-size="104" font-weight="bold" fill="#fff" text-anchor="middle">E</text>`,
  ],
  carrier: [
    '#fff9db',
    '#d9b38c',
    `<rect x="230" y="190" width="340" height="225" rx="30" fill="#ae3ec9"/><rect x="340" y="155" width="120" height="50" rx="16" fill="none" stroke="#862e9c" stroke-width="16"/><rect x="290" y="240" width="220" height="150" rx="14" fill="#343a40"/><path d="M340 270l14-34 30 24h32l30-24 14 34v40a60 52 0 0 1-120 0z" fill="#f59f00"/><circle cx="378" cy="300" r="7"/><circle cx="422" cy="300" r="7"/><path d="M330 240v150M370 240v150M410 240v150M450 240v150" stroke="#dee2e6" stroke-width="6"/>`,
  ],
  dress: [
    '#f3f0ff',
    '#e5dbff',
    `<path d="M400 70v30" stroke="#495057" stroke-width="8"/><path d="M330 130l70-34 70 34" fill="none" stroke="#495057" stroke-width="9"/><path d="M345 120l30 40h50l30-40 20 20-30 100 90 190q-130 44-260 0l90-190-30-100z" fill="#c2255c"/><path d="M354 236h92" stroke="#ffd43b" stroke-width="12"/>`,
  ],
  car: [
    '#a5d8ff',
    '#868e96',
    `<path d="M230 270l62-90h196l82 90z" fill="#d0ebff" stroke="#1864ab" stroke-width="14"/><path d="M388 180v90" stroke="#1864ab" stroke-width="12"/><rect x="140" y="264" width="520" height="105" rx="36" fill="#1971c2"/><rect x="620" y="290" width="38" height="26" rx="8" fill="#ffe066"/>${wheel(260, 370, 50)}${wheel(545, 370, 50)}`,
  ],
  drill: [
    '#ffe8cc',
    '#a9744f',
    `<rect x="270" y="170" width="230" height="95" rx="26" fill="#f08c00"/><path d="M300 250h84l-24 150h-84z" fill="#343a40"/><rect x="252" y="380" width="136" height="46" rx="12" fill="#f08c00"/><rect x="500" y="188" width="52" height="58" rx="8" fill="#495057"/><path d="M552 217h120" stroke="#adb5bd" stroke-width="13"/>`,
  ],
  plants: [
    '#ebfbee',
    '#d9b38c',
    [220, 400, 580]
      .map(
        (x, n) =>
          `<path d="M${x} 330q-70-40-${60 - n * 12}-130q60 20 60 130q0-130 64-${150 - n * 20}q20 110-64 150z" fill="${['#2b8a3e', '#5c940d', '#37b24d'][n]}"/><path d="M${x - 56} 325h112l-16 100h-80z" fill="#d9480f"/>`,
      )
      .join(''),
  ],
  umbrella: [
    '#e9ecef',
    '#adb5bd',
    `<g transform="rotate(-14 400 250)"><path d="M400 90v290q0 42 40 42t40-40" fill="none" stroke="#5c3d2e" stroke-width="14" stroke-linecap="round"/><path d="M180 270a220 190 0 0 1 440 0q-37-34-74 0-36-34-73 0-36-34-73 0-37-34-74 0-36-34-73 0-37-34-73 0z" fill="#1864ab"/><path d="M327 270q10-130 73-190 63 60 73 190" fill="none" stroke="#74c0fc" stroke-width="5"/></g>`,
  ],
  keyRing: [
    '#f8f9fa',
    '#e9ecef',
    `<circle cx="400" cy="170" r="62" fill="none" stroke="#868e96" stroke-width="14"/><g fill="none" stroke="#f08c00" stroke-width="20"><circle cx="330" cy="270" r="34"/><path d="M312 300l-50 120M283 372l26 10M272 398l26 10"/></g><g fill="none" stroke="#868e96" stroke-width="20"><circle cx="420" cy="284" r="34"/><path d="M424 318l14 118M433 390h26M436 416h26"/></g><rect x="480" y="210" width="70" height="110" rx="18" fill="#e03131" transform="rotate(-30 480 210)"/>`,
  ],
  teddy: [
    '#e7f5ff',
    '#d9b38c',
    `<g fill="#a9744f"><circle cx="335" cy="115" r="34"/><circle cx="465" cy="115" r="34"/><circle cx="400" cy="170" r="84"/><ellipse cx="400" cy="330" rx="94" ry="100"/><circle cx="290" cy="290" r="36"/><circle cx="510" cy="290" r="36"/><circle cx="325" cy="415" r="42"/><circle cx="475" cy="415" r="42"/></g><ellipse cx="400" cy="195" rx="38" ry="30" fill="#ffe8cc"/><path d="M388 184h24l-12 14z"/><circle cx="368" cy="150" r="8"/><circle cx="432" cy="150" r="8"/><ellipse cx="400" cy="340" rx="54" ry="62" fill="#ffe8cc"/>`,
  ],
} satisfies Record<string, [wall: string, floor: string, thing: string]>;

/**
 * Follows the keys of the table, so a new entry can be asked for at once and a misspelt name
 * doesn't compile. This works because `satisfies` checks the entries without widening their keys
 * to `string`, as a declared `Record` type would.
 */
export type Thing = keyof typeof THINGS;

/**
 * Composes the picture of one thing and passes on the promise of `scene`, so a failure there
 * reaches the caller. The key itself, such as "bikeWheel", is the name that `scene` receives.
 */
export function pictureOf(thing: Thing): Promise<FileRecord> {
  // The parts are told apart by position alone. All three are strings, so the compiler wouldn't
  // notice a wall and a floor that have changed places.
  const [wall, floor, drawing] = THINGS[thing];
  // The wall fills the canvas, the floor covers its lowest 140 and the thing comes last, in front
  // of both. What is to stand on the floor must therefore end below y = 360, as the sofa's feet do
  // at 420. Where both colours are the same, as for the saddle, no edge shows behind the close-up.
  return scene(thing, `<rect width="800" height="500" fill="${wall}"/><rect y="360" width="800" height="140" fill="${floor}"/>${drawing}`);
}
