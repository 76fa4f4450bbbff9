import { roundTo } from '../../../../core/numbers/numbers';

/** What the file chooser offers. */
export const ACCEPTED_IMAGE_TYPES = 'image/png,image/jpeg,image/webp';

const LONGEST_SIDE = 256;
const LARGEST_BYTES = 120_000;
const QUALITIES = [0.82, 0.72, 0.62, 0.52];
const LAST_QUALITY = 0.6;

export class PictureUnreadableError extends Error {}
export class PictureTooLargeError extends Error {}

interface Size {
  width: number;
  height: number;
}

/** A picture file as a small JPEG, as it fits a card. */
export async function shrinkPictureToDataUrl(file: Blob): Promise<string> {
  const picture = await decodePictureFile(file);
  try {
    const canvas = draw(picture, fitWithin(picture.width, picture.height, LONGEST_SIDE), 'high');
    for (const quality of QUALITIES) {
      const image = canvas.toDataURL('image/jpeg', quality);
      if (dataUrlByteSize(image) <= LARGEST_BYTES) return image;
    }
    const half = (side: number) => Math.max(1, roundTo(side / 2, 0));
    const smaller = draw(canvas, { width: half(canvas.width), height: half(canvas.height) });
    const image = smaller.toDataURL('image/jpeg', LAST_QUALITY);
    if (dataUrlByteSize(image) <= LARGEST_BYTES) return image;
    throw new PictureTooLargeError('Picture could not be reduced to a usable size');
  } finally {
    if ('close' in picture) picture.close();
  }
}

function draw(
  picture: CanvasImageSource,
  { width, height }: Size,
  quality: ImageSmoothingQuality = 'low',
): HTMLCanvasElement {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d');
  if (!context) throw new PictureUnreadableError('Canvas is unavailable');
  // JPEG knows no transparency: what can be seen through would come out black.
  context.fillStyle = '#ffffff';
  context.fillRect(0, 0, width, height);
  context.imageSmoothingQuality = quality;
  context.drawImage(picture, 0, 0, width, height);
  return canvas;
}

async function decodePictureFile(file: Blob): Promise<ImageBitmap | HTMLImageElement> {
  try {
    return await createImageBitmap(file);
  } catch {
    // Older engines lack it or know fewer formats; the page itself may still show the file.
    return loadPicture(URL.createObjectURL(file));
  }
}

async function loadPicture(address: string): Promise<HTMLImageElement> {
  const picture = new Image();
  picture.src = address;
  try {
    await picture.decode();
    return picture;
  } catch {
    throw new PictureUnreadableError('That file could not be read as a picture');
  } finally {
    URL.revokeObjectURL(address);
  }
}

/** The same shape with its longer side no longer than the limit. */
export function fitWithin(width: number, height: number, limit: number): Size {
  const scale = Math.min(limit / Math.max(width, height), 1);
  const scaled = (side: number) => Math.max(1, roundTo(side * scale, 0));
  return { width: scaled(width), height: scaled(height) };
}

/** About as many bytes as the data URL carries. */
export function dataUrlByteSize(dataUrl: string): number {
  return Math.floor(((dataUrl.length - dataUrl.indexOf(',') - 1) * 3) / 4);
}
