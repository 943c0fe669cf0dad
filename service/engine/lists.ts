/* Lists of ids, each of which stands there once. */
export const including = (list: readonly string[], id: string): string[] => (list.includes(id) ? [...list] : [...list, id]);
export const without = (list: readonly string[], id: string): string[] => list.filter((one) => one !== id);
