const BAND_WIDTH = 0.92;
const BAND_HEIGHT = 0.42;
const CAPTURE_MAX_WIDTH = 720;

/** Where in a picture the barcode is looked for, and how large the cut-out becomes. */
export function scanBand(pictureWidth: number, pictureHeight: number) {
  const width = Math.round(pictureWidth * BAND_WIDTH);
  const height = Math.round(pictureHeight * BAND_HEIGHT);
  const scale = Math.min(1, CAPTURE_MAX_WIDTH / width);
  return {
    left: Math.round((pictureWidth - width) / 2),
    top: Math.round((pictureHeight - height) / 2),
    width,
    height,
    outputWidth: Math.max(1, Math.round(width * scale)),
    outputHeight: Math.max(1, Math.round(height * scale)),
  };
}

/**
 * Cuts the band between the marks out of a video: that is where people hold the barcode, and the
 * less there is to read, the sooner it is read.
 */
export class BandCapture {
  private readonly canvas = document.createElement('canvas');

  /** Null while the video has nothing to show. */
  take(video: HTMLVideoElement): HTMLCanvasElement | null {
    const { videoWidth, videoHeight, readyState } = video;
    if (!videoWidth || !videoHeight || readyState < HTMLMediaElement.HAVE_CURRENT_DATA) return null;
    const { canvas } = this;
    const band = scanBand(videoWidth, videoHeight);
    if (canvas.width !== band.outputWidth) canvas.width = band.outputWidth;
    if (canvas.height !== band.outputHeight) canvas.height = band.outputHeight;
    const context = canvas.getContext('2d', { willReadFrequently: true });
    const { left, top, width, height } = band;
    context?.drawImage(video, left, top, width, height, 0, 0, canvas.width, canvas.height);
    return context && canvas;
  }
}
