/** Makes PDF documents of texts and tables. A library would take longer to load than this takes to write a thousand rows. */

export interface PdfStyle {
  /** In points, as everything here. */
  size?: number;
  bold?: boolean;
  align?: 'right';
  /** Left, top, right and bottom. */
  margin?: readonly [number, number, number, number];
}

export interface PdfText extends PdfStyle {
  text: string;
}

export interface PdfTable extends PdfStyle {
  /** Of the columns; "*" takes what the others leave. */
  widths: readonly (number | '*')[];
  rows: readonly (readonly (string | PdfText)[])[];
}

export interface PdfDocument {
  /** Shown by the viewer. */
  title: string;
  /** One below the other, on as many pages as they need. */
  blocks: readonly (PdfText | PdfTable)[];
}

const A4 = { width: 595.28, height: 841.89 };
const MARGIN = 40;
const WIDTH = A4.width - 2 * MARGIN;
const FOOT = A4.height - MARGIN;
const SIZE = 9;
const LINE_HEIGHT = 1.2;
/** Between two columns, and between a row and the lines around it. */
const GAP = 8;
const PADDING = 3;

/** The letters of Western Europe by their codes in the file. Every viewer brings the typeface for them. */
const FROM_128 = '€�‚ƒ„…†‡ˆ‰Š‹Œ�Ž��‘’“”•–—˜™š›œ�žŸ';
const LETTERS = Array.from({ length: 256 }, (_, code) => FROM_128[code - 128] ?? String.fromCharCode(code));
const CODES = new Map(LETTERS.map((letter, code) => [letter, code]));

/** How wide the typeface's signs from the blank to "~" are, in thousandths of the size. */
const REGULAR =
  '278 278 355 556 556 889 667 191 333 333 389 584 278 333 278 278 556 556 556 556 556 556 556 556 556 556 278 278 584 584 584 556 ' +
  '1015 667 667 722 722 667 611 778 722 278 500 667 556 833 722 778 667 778 722 667 611 722 667 944 667 667 611 278 278 278 469 556 ' +
  '333 556 556 500 556 556 278 556 556 222 222 500 222 833 556 556 556 556 333 500 278 556 500 722 500 500 500 334 260 334 584';
const BOLD =
  '278 333 474 556 556 889 722 238 333 333 389 584 278 333 278 278 556 556 556 556 556 556 556 556 556 556 333 333 584 584 584 611 ' +
  '975 722 722 722 722 667 611 778 722 278 556 722 611 833 722 778 667 778 722 667 611 722 667 944 667 667 611 333 278 333 584 556 ' +
  '333 556 611 556 611 556 333 611 611 278 278 556 278 889 611 611 611 611 389 556 333 611 556 778 556 556 500 389 280 389 584';
const [regular, bold] = [REGULAR, BOLD].map((list) => {
  const widths = list.split(' ').map(Number);
  // An accent takes no room of its own.
  return LETTERS.map((letter) => widths[letter.normalize('NFD').charCodeAt(0) - 32] ?? 556);
});

export function writePdf({ title, blocks }: PdfDocument): Uint8Array<ArrayBuffer> {
  const layout = new Layout();
  for (const block of blocks) {
    const [, top, , bottom] = block.margin ?? [0, 0, 0, 0];
    layout.skip(top);
    if ('text' in block) {
      layout.addText(block);
    } else {
      layout.addTable(block);
    }
    layout.skip(bottom);
  }
  return Uint8Array.from(fileOf(title, layout.pages), (sign) => sign.charCodeAt(0));
}

/** Lays lines onto pages. A page is a list of drawing commands. */
class Layout {
  readonly pages: string[][] = [[]];
  /** How far down the page the next block begins. */
  private top = MARGIN;

  skip(height: number): void {
    this.top += height;
  }

  addText(block: PdfText): void {
    const [left, , right] = block.margin ?? [0, 0, 0];
    const width = WIDTH - left - right;
    for (const line of linesOf(block, width)) {
      this.makeRoomFor(heightOf(block));
      this.draw(line, block, MARGIN + left, width);
      this.top += heightOf(block);
    }
  }

  addTable({ widths, rows }: PdfTable): void {
    const rest = widths.reduce<number>((left, width) => left - (width === '*' ? 0 : width), WIDTH - GAP * (widths.length - 1));
    const columns = widths.map((width) => (width === '*' ? rest : width));
    for (const row of rows) {
      const cells = row.map((cell, column) => {
        const text = typeof cell === 'string' ? { text: cell } : cell;
        return { text, lines: linesOf(text, columns[column]) };
      });
      const height = Math.max(...cells.map(({ text }) => heightOf(text)));
      let count = Math.max(...cells.map(({ lines }) => lines.length));
      this.makeRoomFor(count * height + 2 * PADDING);
      this.top += PADDING;
      // Only a row that is higher than a page goes on over its end.
      for (; count; count--) {
        this.makeRoomFor(height);
        let left = MARGIN;
        cells.forEach(({ text, lines }, column) => {
          this.draw(lines.shift() ?? '', text, left, columns[column]);
          left += columns[column] + GAP;
        });
        this.top += height;
      }
      this.top += PADDING;
      this.pages.at(-1)!.push(`${MARGIN} ${y(this.top)} m ${MARGIN + WIDTH} ${y(this.top)} l S`);
    }
  }

  private makeRoomFor(height: number): void {
    if (this.top + height > FOOT && this.pages.at(-1)!.length) {
      this.pages.push([]);
      this.top = MARGIN;
    }
  }

  private draw(line: string, { size = SIZE, bold, align }: PdfStyle, left: number, width: number): void {
    if (line) {
      const x = left + (align === 'right' ? width - widthOf(line, { size, bold }) : 0);
      const text = line.replace(/[\\()]/g, '\\$&');
      this.pages.at(-1)!.push(`BT /${bold ? 'Bold' : 'Regular'} ${size} Tf ${x.toFixed(2)} ${y(this.top + size)} Td (${text}) Tj ET`);
    }
  }
}

/** A page is measured from its foot. */
const y = (top: number): string => (A4.height - top).toFixed(2);

const heightOf = ({ size = SIZE }: PdfStyle): number => size * LINE_HEIGHT;

function widthOf(line: string, { size = SIZE, bold: isBold }: PdfStyle): number {
  const widths = isBold ? bold : regular;
  let width = 0;
  for (let index = 0; index < line.length; index++) {
    width += widths[line.charCodeAt(index)];
  }
  return (width * size) / 1000;
}

/** Breaks a text at its blanks, and within a word only where that is longer than the line. */
function linesOf({ text, ...style }: PdfText, width: number): string[] {
  const lines: string[] = [];
  let line = '';
  for (const word of encode(text).split(/\s+/)) {
    const longer = line ? `${line} ${word}` : word;
    if (widthOf(longer, style) <= width) {
      line = longer;
      continue;
    }
    if (line) {
      lines.push(line);
    }
    line = '';
    for (const sign of word) {
      if (line && widthOf(line + sign, style) > width) {
        lines.push(line);
        line = '';
      }
      line += sign;
    }
  }
  return [...lines, line];
}

/** The text with the file's codes in place of its letters. A letter that it lacks loses its accent, or is a "?". */
function encode(text: string): string {
  return Array.from(text.normalize('NFC'), (letter) =>
    String.fromCharCode(CODES.get(letter) ?? CODES.get(letter.normalize('NFD')[0]) ?? 63),
  ).join('');
}

/** The file as one text, a sign for each byte: numbered objects, and a table of where each begins. */
function fileOf(title: string, pages: readonly string[][]): string {
  const FIRST_PAGE = 6;
  const font = (name: string) => `<< /Type /Font /Subtype /Type1 /BaseFont /${name} /Encoding /WinAnsiEncoding >>`;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R /Lang (pt-BR) /ViewerPreferences << /DisplayDocTitle true >> >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, index) => `${FIRST_PAGE + 2 * index} 0 R`).join(' ')}] ` +
      `/MediaBox [0 0 ${A4.width} ${A4.height}] /Resources << /Font << /Regular 3 0 R /Bold 4 0 R >> >> >>`,
    font('Helvetica'),
    font('Helvetica-Bold'),
    `<< /Title (${encode(title).replace(/[\\()]/g, '\\$&')}) >>`,
    ...pages.flatMap((commands, index) => {
      const content = ['0.5 w 0.8 G', ...commands].join('\n');
      return [
        `<< /Type /Page /Parent 2 0 R /Contents ${FIRST_PAGE + 2 * index + 1} 0 R >>`,
        `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
      ];
    }),
  ];

  let file = '%PDF-1.4\n';
  const places = objects.map((object, index) => {
    const place = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const size = objects.length + 1;
  return (
    `${file}xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}` +
    `trailer\n<< /Size ${size} /Root 1 0 R /Info 5 0 R >>\nstartxref\n${file.length}\n%%EOF\n`
  );
}
