/** Saves a file to the device's downloads. */
export function saveFile(blob: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(blob);
  link.download = name;
  link.click();
  // The browser reads the address only after the click has been dealt with.
  setTimeout(() => URL.revokeObjectURL(link.href));
}

/** The file that was chosen, or null. Empties the chooser, so that the same file works a second time. */
export function takeFile(event: Event): File | null {
  const chooser = event.target as HTMLInputElement;
  const file = chooser.files?.[0] ?? null;
  chooser.value = '';
  return file;
}

/** A picture as data that a page can carry. */
export function asDataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}
