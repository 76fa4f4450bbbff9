/** The name that a download's `Content-Disposition` gives its file, without any path; or null. */
export function fileNameFrom(contentDisposition: string | null): string | null {
  if (!contentDisposition) return null;
  const encoded = /(?:^|;)\s*filename\*\s*=\s*utf-8''([^;]*)/i.exec(contentDisposition);
  const plain = /(?:^|;)\s*filename\s*=\s*(?:"([^"]*)"|([^;]*))/i.exec(contentDisposition);
  const name = encoded ? decoded(encoded[1]!) : (plain?.[1] ?? plain?.[2] ?? '');
  return name.trim().replace(/^[^]*[/\\]/, '') || null;
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
