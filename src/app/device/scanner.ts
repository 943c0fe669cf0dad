export const SCAN_ERRORS = {
  UNEXPECTED_ERROR: 0,
  CAMERA_ACCESS_DENIED: 1,
  CAMERA_ACCESS_RESTRICTED: 2,
  BACK_CAMERA_UNAVAILABLE: 3,
  FRONT_CAMERA_UNAVAILABLE: 4,
  CAMERA_UNAVAILABLE: 5,
  SCAN_CANCELED: 6,
  LIGHT_UNAVAILABLE: 7,
  OPEN_SETTINGS_UNAVAILABLE: 8,
} as const;

export const CAMERAS = { BACK: 0, FRONT: 1 } as const;

export class ScanError extends Error {
  constructor(readonly code: number) {
    super(`Scanner: ${code}`);
  }
}

type Decode = (video: HTMLVideoElement) => Promise<string | undefined>;

const PAUSE = 150;
/** The sizes in which a picture is read: in a single one, the reader misses one code in ten, however long it looks. */
const SIZES = [1, 0.5, 0.8, 0.4];
/** Looks in a row that miss a code once it has left the picture: in two rounds of the sizes, one that is there is found. */
const GONE = 2 * SIZES.length;
/** Milliseconds after which a code counts again though it has never left the picture. */
const AGAIN = 30_000;

/** Reads QR codes and barcodes with the camera, which it shows in a video element of the page. */
export class Scanner {
  private stream?: MediaStream;
  private reading?: ReturnType<typeof setTimeout>;

  constructor(private readonly video: HTMLVideoElement) {}

  /** Asks for the camera and shows it; fails with a `ScanError`. */
  async prepare(camera: number = CAMERAS.BACK): Promise<void> {
    this.destroy();
    try {
      this.stream = await navigator.mediaDevices.getUserMedia({
        video: { facingMode: camera === CAMERAS.BACK ? 'environment' : 'user', width: { ideal: 1280 } },
      });
      this.video.srcObject = this.stream;
      this.video.muted = true;
      this.video.playsInline = true;
      await this.video.play();
    } catch (failure) {
      this.destroy();
      const denied = (failure as Error).name === 'NotAllowedError';
      throw new ScanError(denied ? SCAN_ERRORS.CAMERA_ACCESS_DENIED : SCAN_ERRORS.CAMERA_UNAVAILABLE);
    }
  }

  /**
   * Hands over the text of the next code, once.
   * @param settled the text that was dealt with last: it counts again only after its code has left the picture
   */
  async scan(onText: (text: string) => void, settled?: string): Promise<void> {
    clearTimeout(this.reading);
    const end = Date.now() + AGAIN;
    let misses = 0;
    const look = async () => {
      const stream = this.stream;
      const text = await decode(this.video).catch(() => undefined);
      if (!stream || stream !== this.stream) {
        return;
      }
      if (text && (text !== settled || misses >= GONE || Date.now() > end)) {
        onText(text);
      } else {
        misses = text ? 0 : misses + 1;
        this.reading = setTimeout(look, PAUSE);
      }
    };
    await look();
  }

  hasLight(): boolean {
    const capabilities = this.stream?.getVideoTracks()[0].getCapabilities?.() as { torch?: boolean } | undefined;
    return !!capabilities?.torch;
  }

  async setLight(on: boolean): Promise<void> {
    const light = { advanced: [{ torch: on } as MediaTrackConstraintSet] };
    await this.stream
      ?.getVideoTracks()[0]
      .applyConstraints(light)
      .catch(() => undefined);
  }

  /** Stops reading and lets the camera go. */
  destroy(): void {
    clearTimeout(this.reading);
    this.stream?.getTracks().forEach((track) => track.stop());
    this.stream = undefined;
    this.video.srcObject = null;
  }
}

let decoder: Promise<Decode> | undefined;

/** Fails where there is no code, and while the reader itself can't be loaded: the next look asks for it anew. */
async function decode(video: HTMLVideoElement): Promise<string | undefined> {
  decoder ??= createDecoder();
  const read = await decoder.catch((failure: unknown) => {
    decoder = undefined;
    throw failure;
  });
  return read(video);
}

async function createDecoder(): Promise<Decode> {
  const { BarcodeDetector: Detector } = window as unknown as {
    BarcodeDetector?: {
      new (): { detect(video: HTMLVideoElement): Promise<{ rawValue: string }[]> };
      getSupportedFormats(): Promise<string[]>;
    };
  };
  if ((await Detector?.getSupportedFormats())?.includes('qr_code')) {
    const detector = new Detector!();
    return async (video) => (await detector.detect(video))[0]?.rawValue;
  }
  const { BinaryBitmap, HTMLCanvasElementLuminanceSource, HybridBinarizer, MultiFormatReader } = await import('@zxing/library');
  const reader = new MultiFormatReader();
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d', { willReadFrequently: true })!;
  let looks = 0;
  return async (video) => {
    const size = SIZES[(looks >> 1) % SIZES.length];
    const [width, height] = [video.videoWidth * size, video.videoHeight * size];
    // The reader only finds barcodes that lie across the picture: every other look turns it by a quarter.
    const isTurned = looks++ % 2 === 1;
    [canvas.width, canvas.height] = isTurned ? [height, width] : [width, height];
    if (isTurned) context.setTransform(0, 1, -1, 0, height, 0);
    context.drawImage(video, 0, 0, width, height);
    return reader.decode(new BinaryBitmap(new HybridBinarizer(new HTMLCanvasElementLuminanceSource(canvas)))).getText();
  };
}
