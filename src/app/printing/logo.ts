import { asDataUrl } from '../core/files/files';

/** Pictures that a page may carry as data. Drawings can hold script. */
export const RASTER_DATA_URL = /^data:image\/(png|jpe?g|webp);base64,[a-z0-9+/]+={0,2}$/i;

const PATIENCE_MS = 3000;

/**
 * A logo as data, so that a page needs no further requests wherever it is printed. The source is
 * such data already or a file of the application; null when there is no picture to be had.
 */
export async function loadLogo(source: string): Promise<string | null> {
  if (!source || RASTER_DATA_URL.test(source)) return source || null;
  if (/^data:/i.test(source)) return null;
  try {
    const reply = await fetch(source, { signal: AbortSignal.timeout(PATIENCE_MS) });
    const file = await reply.blob();
    // Servers of single pages answer a missing file with the page itself.
    return reply.ok && file.type.startsWith('image/') ? await asDataUrl(file) : null;
  } catch {
    return null;
  }
}
