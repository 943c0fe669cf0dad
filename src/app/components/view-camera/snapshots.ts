import { defer, filter, finalize, from, mergeMap, Observable, retry, tap, throwError, timer } from 'rxjs';
import { askDevice } from '@app/device/house-devices';
import { Camera } from '@app/models/camera';
import { CameraSignIn } from './camera-sign-in';

/** Milliseconds between two requests, also after a failure. */
const INTERVAL = 300;
const PAUSE = 500;
/** Failures in a row after which the camera counts as gone. */
const MOST_FAILURES = 10;

/** These cameras answer one question at a time. */
const isSlow = ({ manufacturer }: Camera): boolean => manufacturer === 'INTELBRAS';

/** The pictures of a camera as they come, to be closed by who takes them. Fails when the camera does; whoever stops listening ends all requests. */
export function snapshotsOf(camera: Camera): Observable<ImageBitmap> {
  return defer(() => {
    const signIn = new CameraSignIn(camera);
    const slots = isSlow(camera) ? 1 : 2;
    let busy = 0;
    let failures = 0;

    /** A silence weighs as much as the failures that would have fit into it: nobody is to wait half a minute for bad news. */
    const countFailure = (milliseconds: number) => {
      failures += 1 + Math.floor(milliseconds / 1000);
      console.log(`Attempt ${failures}`);
    };
    return timer(INTERVAL, INTERVAL).pipe(
      filter(() => busy < slots && !document.hidden),
      mergeMap(() => {
        const first = signIn.first();
        busy++;
        return defer(() => {
          const begun = Date.now();
          return takeSnapshot(camera, signIn, first).pipe(tap({ error: () => countFailure(Date.now() - begun) }));
        }).pipe(
          retry({ delay: (failure) => (failures > MOST_FAILURES ? throwError(() => failure) : timer(PAUSE)) }),
          finalize(() => busy--),
        );
      }),
      tap(() => (failures = 0)),
    );
  });
}

function takeSnapshot({ snapshotUrl }: Camera, signIn: CameraSignIn, first: string | undefined): Observable<ImageBitmap> {
  const stop = new AbortController();
  const ask = async (): Promise<ImageBitmap> => {
    const answer = await askDevice(snapshotUrl, first, stop.signal);
    const second = answer.file ? undefined : signIn.answerTo(answer.challenge);
    const { file } = second ? await askDevice(snapshotUrl, second, stop.signal) : answer;
    if (!file) {
      throw new Error('The camera refused');
    }
    return createImageBitmap(file);
  };
  return from(ask()).pipe(finalize(() => stop.abort()));
}
