/** The address when a page may link to it: links come from users too, and some schemes would run as the app. */
export function safeAddress(typed: string): string | undefined {
  // People write it without the scheme, and it would lead to a page of the app.
  const url = /^www\./i.test(typed) ? `https://${typed}` : typed;
  try {
    return ['http:', 'https:', 'blob:'].includes(new URL(url, location.href).protocol) ? url : undefined;
  } catch {
    return undefined;
  }
}

/** Opens an address outside the app. */
export function openOutside(url: string): void {
  const address = safeAddress(url);
  if (address) {
    open(address, '_blank', 'noopener');
  }
}
