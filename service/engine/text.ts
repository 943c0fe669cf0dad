const known = new Map<string, string>();

/** Without accents and in lower case. Lists fold the same names again and again, so the results are kept. */
export function folded(value: string): string {
  let result = known.get(value);
  if (result === undefined) {
    result = unaccented(value).toLowerCase();
    if (known.size > 200_000) known.clear();
    if (value.length < 100) known.set(value, result);
  }
  return result;
}

export const unaccented = (value: string): string => (/[^\x00-\x7f]/.test(value) ? value.normalize('NFD').replace(/\p{M}/gu, '') : value);

export const escapeHtml = (value: string): string => value.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

export const fullName = (person: { firstName?: string; lastName?: string } | undefined): string =>
  [person?.firstName, person?.lastName].filter(Boolean).join(' ');
