/** The address when a page may link to it: links come from users too, and some schemes would run as the app. */
export function safeAddress(url: string): string | undefined {
  return URL.canParse(url, location.href) && ['http:', 'https:', 'blob:'].includes(new URL(url, location.href).protocol) ? url : undefined;
}

/** Opens an address outside the app. */
export function openOutside(url: string): void {
  const address = safeAddress(url);
  if (address) {
    open(address, '_blank', 'noopener');
  }
}
