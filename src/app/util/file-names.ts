/** A name from outside as a file may bear it on this device: without a path, and never empty. */
export function fileNameOf(name: string): string {
  const last = name.split(/[/\\]/).at(-1)!;
  return (
    last
      .replace(/[\u0000-\u001f\u007f:*?"<>|]/g, '')
      .replace(/^\.+$/, '')
      .trim() || 'documento'
  );
}
