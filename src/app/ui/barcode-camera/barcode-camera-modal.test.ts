/*
 * Runs the camera dialog against a faked browser. Requests for a camera pile up in `asked` until a
 * test agrees or refuses; agreeing adds an entry to `handed`, whose `live` flag falls when its
 * track is stopped. The fake detector reports whatever `inView` holds, and codes the dialog emits
 * land in `scans`. The clock is faked too, so nothing timed happens until a test moves it.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { BarcodeCameraModalComponent } from './barcode-camera-modal.component';
import { BandCapture } from './scan-band';

/** A camera that was handed out: the picture of one device, until it is stopped. */
interface Handed {
  deviceId: string;
  live: boolean;
}

describe('camera dialog', () => {
  let fixture: ComponentFixture<BarcodeCameraModalComponent>;
  let dialog: BarcodeCameraModalComponent;
  let scans: string[];
  let inView: string | null;
  /** Every camera asked for; the browser hands it out when the user agrees. */
  let asked: { agree(): Promise<unknown>; refuse(name: string): Promise<unknown> }[];
  let handed: Handed[];
  let lightWorks: boolean;

  // The first request names no device, as `CameraFeed` has no list yet, so it gets 'back'. Later
  // ones carry an exact id and get that camera.
  function ask({ video }: { video: MediaTrackConstraints }): Promise<unknown> {
    return new Promise((resolve, reject) => {
      const { exact } = (video.deviceId ?? {}) as { exact?: string };
      asked.push({
        agree: () => {
          const camera = { deviceId: exact ?? 'back', live: true };
          handed.push(camera);
          resolve(streamOf(camera));
          return settled();
        },
        refuse: (name) => {
          reject(new DOMException('no', name));
          return settled();
        },
      });
    });
  }

  // The camera doubles as the track's settings: `CameraFeed` finds its place in the device list by
  // that `deviceId`.
  function streamOf(camera: Handed) {
    const track = {
      stop: () => (camera.live = false),
      getSettings: () => camera,
      getCapabilities: () => ({ torch: true }),
      applyConstraints: () => (lightWorks ? Promise.resolve() : Promise.reject(new Error())),
    };
    return { getTracks: () => [track], getVideoTracks: () => [track] };
  }

  // Moving the clock by nothing still runs the promise callbacks that are waiting, and opening a
  // camera goes through several.
  const settled = () => vi.advanceTimersByTimeAsync(0);
  const live = () => handed.filter((camera) => camera.live).map(({ deviceId }) => deviceId);

  async function showPage(visible: boolean): Promise<void> {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(!visible);
    document.dispatchEvent(new Event('visibilitychange'));
    await settled();
  }

  beforeEach(async () => {
    // Comes before the component is made, so that its timers run on the fake clock.
    vi.useFakeTimers();
    [scans, asked, handed, inView, lightWorks] = [[], [], [], null, true];
    // With 'front' first, the back camera has index 1, which shows whether the feed notes the
    // camera it was given rather than assuming index 0.
    const devices = ['front', 'back'].map((deviceId) => ({ deviceId, kind: 'videoinput' }));
    vi.stubGlobal('navigator', {
      mediaDevices: { getUserMedia: ask, enumerateDevices: () => Promise.resolve(devices) },
    });
    vi.stubGlobal(
      'BarcodeDetector',
      class {
        static getSupportedFormats = () => Promise.resolve(['ean_13']);
        detect = () => Promise.resolve(inView ? [{ rawValue: inView }] : []);
      },
    );
    vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue();
    // The faked stream has no picture, so the real `take` would return null and nothing would
    // reach the detector.
    vi.spyOn(BandCapture.prototype, 'take').mockReturnValue(document.createElement('canvas'));

    fixture = TestBed.createComponent(BarcodeCameraModalComponent);
    dialog = fixture.componentInstance;
    dialog.scanned.subscribe((code) => scans.push(code));
    fixture.autoDetectChanges();
    await settled();
  });

  afterEach(() => {
    // Goes first, while the faked clock and browser still stand for whatever the dialog does on
    // its way out.
    fixture.destroy();
    vi.useRealTimers();
    vi.restoreAllMocks();
    vi.unstubAllGlobals();
  });

  it('reads a code once while it is held in view, and again after a while', async () => {
    await asked[0]!.agree();
    inView = '111';
    await vi.advanceTimersByTimeAsync(1300);
    expect(scans).toEqual(['111']);
    // By 1300 ms the code has counted once, by 1800 ms a second time. The new code then counts
    // within 300 ms, without waiting out that pause.
    await vi.advanceTimersByTimeAsync(500);
    inView = '222';
    await vi.advanceTimersByTimeAsync(300);
    expect(scans).toEqual(['111', '111', '222']);
  });

  it('reads nothing more once it is closed', async () => {
    await asked[0]!.agree();
    inView = '111';
    dialog.close();
    await vi.advanceTimersByTimeAsync(500);
    expect(scans).toEqual([]);
    expect(live()).toEqual([]);
  });

  it('lets go of a camera that comes after it was closed', async () => {
    // The request is still open here and its camera comes afterwards, so it has to be stopped on
    // arrival.
    fixture.destroy();
    await asked[0]!.agree();
    expect(live()).toEqual([]);
  });

  it('goes from the back camera to the other one, and keeps the last one asked for', async () => {
    await asked[0]!.agree();
    dialog.switchCamera();
    await settled();
    dialog.switchCamera();
    await settled();
    // From index 1 the first switch asks for (1 + 1) % 2 = 0, 'front', the second for 1, 'back'.
    // Answered in reverse, the late 'front' must be stopped and leave 'back' running.
    await asked[2]!.agree();
    await asked[1]!.agree();
    expect(handed.map(({ deviceId }) => deviceId)).toEqual(['back', 'back', 'front']);
    expect(live()).toEqual(['back']);
    expect(dialog.state()).toBe('scanning');
  });

  it('leaves the camera to others while nobody sees the page, and takes the same one again', async () => {
    await asked[0]!.agree();
    await showPage(false);
    expect(live()).toEqual([]);
    await showPage(true);
    await asked[1]!.agree();
    expect(live()).toEqual(['back']);
  });

  it('offers the light for as long as the camera obeys', async () => {
    const button = () => document.querySelector('.actions > .btn[aria-pressed]');
    await asked[0]!.agree();
    dialog.toggleTorch();
    await settled();
    expect(button()?.getAttribute('aria-pressed')).toBe('true');
    // From now on `applyConstraints` rejects, upon which the feed withdraws its support for the
    // light.
    lightWorks = false;
    dialog.toggleTorch();
    await settled();
    expect(button()).toBeNull();
  });

  it.each([
    ['NotAllowedError', 'denied'],
    ['NotFoundError', 'failed'],
  ])('says so when the camera is refused (%s), and tries again', async (name, state) => {
    await asked[0]!.refuse(name);
    expect(dialog.state()).toBe(state);
    // Not awaited, because the request it makes is answered only further down.
    void dialog.startCamera();
    await settled();
    await asked[1]!.agree();
    expect(dialog.state()).toBe('scanning');
  });
});
