/*
 * Composes pictures as SVG text, has sharp turn them into JPEG and passes them to `draw`, whose
 * file record goes back to the caller. Street views are put together from small shapes, given a
 * sky and a road by `street` and framed by `scene`, which also accepts complete drawings from
 * elsewhere. Portraits take a shorter path of their own. SVG paints in the order of the text, so
 * later shapes cover earlier ones.
 */
import sharp from 'sharp';
import type { FileRecord } from '../records/files';
import { draw } from '../serving/uploads';

const COLOURS = ['#0b7285', '#5f3dc4', '#c2255c', '#2b8a3e', '#d9480f', '#1864ab', '#862e9c', '#5c940d'];

/** Initials on a colour, as a portrait for people who never took one. */
export function portrait(name: string, n: number): Promise<FileRecord> {
  // Only the first two words count, and a single word gives a single letter.
  const initials = name
    .split(' ')
    .map((word) => word[0])
    .slice(0, 2)
    .join('');
  // The colours repeat after eight, so 8 looks like 0; `n` has to be a whole number from 0 up.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240"><rect width="240" height="240" fill="${COLOURS[n % COLOURS.length]}"/>
    <text x="120" y="152" font-family="DejaVu Sans, Arial, sans-serif" font-size="92" font-weight="bold" fill="#fff" text-anchor="middle">${initials}</text></svg>`;
  return draw(`${name}.jpg`, sharp(Buffer.from(svg)).jpeg());
}

function windows(x: number, y: number, columns: number, rows: number): string {
  let result = '';
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++) {
      // Steps of 46 and 54 leave gaps of 20 both ways. A window is yellow where the sum divides by
      // 4: row 1, column 1 gives 8, while row 0, column 1 gives 3 and stays blue.
      result += `<rect x="${x + column * 46}" y="${y + row * 54}" width="26" height="34" rx="3" fill="${(row * 5 + column * 3) % 4 ? '#d0ebff' : '#ffe066'}"/>`;
    }
  }
  return result;
}

const house = (x: number, wall: string): string =>
  `<rect x="${x}" y="300" width="170" height="130" fill="${wall}"/><path d="M${x - 16} 302l101-84 101 84z" fill="#a61e4d"/>
  <rect x="${x + 66}" y="350" width="40" height="80" rx="3" fill="#5c3d2e"/><rect x="${x + 18}" y="328" width="34" height="34" fill="#ffe066"/><rect x="${x + 120}" y="328" width="34" height="34" fill="#d0ebff"/>`;

const towers = (left: string, right: string): string =>
  `<rect x="150" y="110" width="200" height="320" fill="${left}"/><rect x="400" y="150" width="200" height="280" fill="${right}"/>${windows(166, 130, 4, 5)}${windows(416, 170, 4, 4)}`;

/**
 * Evaluated while the module loads, so the constants `house` and `towers` must stand above it;
 * `windows` is hoisted.
 */
const SCENES: Record<string, string> = {
  APARTMENT: towers('#e8590c', '#f08c00'),
  HOUSE: house(60, '#fff3bf') + house(300, '#e6fcf5') + house(540, '#fff0f6'),
  BUSINESS: `<rect x="250" y="60" width="290" height="370" fill="#1c7ed6"/>${windows(266, 84, 6, 6)}`,
};

/** A small view of the condo from the street. */
export const building = (name: string, type: string): Promise<FileRecord> => street(name, SCENES[type]!);
/** The towers in other colours. */
export const painted = (name: string, left: string, right: string): Promise<FileRecord> => street(name, towers(left, right));

/**
 * The walls end at y 430, exactly where the grass begins.
 */
const street = (name: string, houses: string): Promise<FileRecord> =>
  scene(
    name,
    `<rect width="800" height="500" fill="url(#sky)"/><circle cx="690" cy="90" r="42" fill="#ffd43b"/>${houses}<rect y="430" width="800" height="70" fill="#69db7c"/><rect y="462" width="800" height="38" fill="#868e96"/>`,
  );

/** A picture of 800 by 500 points; "url(#sky)" fills a part of it with sky. */
export function scene(name: string, drawing: string): Promise<FileRecord> {
  const svg = Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="500"><defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="#74c0fc"/><stop offset="1" stop-color="#e7f5ff"/></linearGradient></defs>${drawing}</svg>`,
  );
  // The second rendering is 480 wide and, as the proportions are kept, 300 high.
  return draw(`${name}.jpg`, sharp(svg).jpeg({ quality: 85 }), sharp(svg).resize(480).jpeg({ quality: 78 }));
}
