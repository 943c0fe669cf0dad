/** Settings that the browser can't store, in private windows or on a full phone. They last until the app is closed. */
const unkept = new Map<string, string>();

/** A choice made on this phone, whoever is signed in; '' where there is none. */
export function readSetting(key: string): string {
  try {
    return unkept.get(key) ?? localStorage.getItem(key) ?? '';
  } catch {
    return '';
  }
}

export function keepSetting(key: string, value: string): void {
  try {
    if (value) {
      localStorage.setItem(key, value);
    } else {
      localStorage.removeItem(key);
    }
    unkept.delete(key);
  } catch {
    unkept.set(key, value);
  }
}
