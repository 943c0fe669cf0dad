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

export function readAsDataUrl(data?: Blob | null): Promise<string> {
  return new Promise((resolve, reject) => {
    if (!data) {
      reject(new Error('No data detected'));
      return;
    }
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => {
      console.log(reader.error);
      reject(reader.error);
    };
    reader.readAsDataURL(data);
  });
}
