export function capitalizeText(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}

/** Each word with a capital and small letters. */
export function capitalizeWords(text = ''): string {
  return text
    .split(' ')
    .map((word) => capitalizeText(word.toLowerCase()))
    .join(' ');
}

export function stripAccents(text: string): string {
  return text.normalize('NFD').replace(/[\u0300-\u036f]/g, '');
}

/**
 * Whether the text holds what was typed into a search, with or without the hyphen of a plate. Phones put a blank behind the
 * words that they propose; one before them is the person's own: " 10" looks for "Bloco 10" and not for "110".
 */
export function holds(text: string | undefined, typed: string): boolean {
  const [whole, part] = [text ?? '', typed.trimEnd()].map((one) => one.toLowerCase().replaceAll('-', ''));
  return whole.includes(part);
}

/** A search key: lower-case letters and digits alone. */
export function removeAccents(text: string | null | undefined): string {
  return stripAccents((text ?? '').toLowerCase())
    .replaceAll('æ', 'ae')
    .replaceAll('œ', 'oe')
    .replace(/\W/g, '');
}

/** A plain text as the markup that reads the same: "2 &lt; 3". */
export function asMarkup(text: string): string {
  return text.replace(/[&<>]/g, (sign) => ({ '&': '&amp;', '<': '&lt;', '>': '&gt;' })[sign]!);
}
