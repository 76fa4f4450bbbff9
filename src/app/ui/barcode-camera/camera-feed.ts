import { computed, signal } from '@angular/core';

/** What the standard's types lack. */
interface Extras {
  torch?: boolean;
  focusMode?: string;
}
type Capabilities = MediaTrackCapabilities & { torch?: boolean; focusMode?: string[] };

/** The cameras of this device: the picture of one of them, its light, and the way to the next. */
export class CameraFeed {
  readonly torchOn = signal(false);
  readonly torchSupported = signal(false);
  private readonly videoDevices = signal<MediaDeviceInfo[]>([]);
  readonly multipleCameras = computed(() => this.videoDevices().length > 1);

  private deviceIndex = 0;
  private stream: MediaStream | null = null;

  /** Shows the picture in the element. Fails when there is none, and gives way once it is `outdated`. */
  async open(video: HTMLVideoElement, outdated: AbortSignal): Promise<void> {
    const stream = await this.request();
    if (outdated.aborted) {
      stopTracks(stream);
      return;
    }
    this.stream = stream;
    video.srcObject = stream;
    await video.play();
    if (outdated.aborted) return;

    const track = stream.getVideoTracks()[0]!;
    const abilities: Capabilities = track.getCapabilities?.() ?? {};
    this.torchSupported.set(!!abilities.torch);
    if (abilities.focusMode?.includes('continuous')) {
      apply(track, { focusMode: 'continuous' }).catch(() => undefined);
    }
    await this.listDevices(track);
  }

  close(): void {
    if (this.stream) stopTracks(this.stream);
    this.stream = null;
    this.torchOn.set(false);
    this.torchSupported.set(false);
  }

  /** The next `open` shows the next camera. */
  turn(): void {
    this.deviceIndex = (this.deviceIndex + 1) % this.videoDevices().length;
  }

  async toggleTorch(): Promise<void> {
    const { stream } = this;
    if (!stream || !this.torchSupported()) return;
    const torch = !this.torchOn();
    const done = await apply(stream.getVideoTracks()[0]!, { torch }).then(
      () => true,
      () => false,
    );
    if (stream !== this.stream) return;
    if (done) this.torchOn.set(torch);
    else this.torchSupported.set(false);
  }

  private async request(): Promise<MediaStream> {
    const deviceId = this.videoDevices()[this.deviceIndex]?.deviceId;
    const camera = deviceId
      ? { deviceId: { exact: deviceId } }
      : { facingMode: { ideal: 'environment' } };
    const video = { ...camera, width: { ideal: 1280 }, height: { ideal: 720 } };
    try {
      return await navigator.mediaDevices.getUserMedia({ audio: false, video });
    } catch (error) {
      // The chosen camera may be gone; the next try takes what there is.
      this.videoDevices.set([]);
      throw error;
    }
  }

  private async listDevices(track: MediaStreamTrack): Promise<void> {
    const devices = await navigator.mediaDevices.enumerateDevices().catch(() => []);
    const cameras = devices.filter(({ kind }) => kind === 'videoinput');
    const shown = track.getSettings().deviceId;
    // The back camera is seldom the first of the list, and it is the one to come back to.
    this.deviceIndex = Math.max(
      cameras.findIndex(({ deviceId }) => deviceId === shown),
      0,
    );
    this.videoDevices.set(cameras);
  }
}

function stopTracks(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

function apply(track: MediaStreamTrack, extras: Extras): Promise<void> {
  return track.applyConstraints({ advanced: [extras as MediaTrackConstraintSet] });
}
