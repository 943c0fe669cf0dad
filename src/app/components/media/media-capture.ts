import { Injectable } from '@angular/core';
import { CapturedFile } from '@app/core/http.service';
import { injectOverlay, OVERLAYS } from '@app/core/overlays';
import { AudioRecorder } from './audio-recorder';
import { chooseFile } from '@app/device/file-chooser';
import { registerFile } from '@app/device/file-transfer';

/** Records a clip; yields nothing when the person closes the recorder. */
@Injectable({ providedIn: 'root' })
export class MediaCapture {
  private readonly modals = injectOverlay(OVERLAYS.modals);

  async captureVideo(): Promise<CapturedFile[] | undefined> {
    return describe(await chooseFile({ accept: 'video/*', capture: true }));
  }

  /** Few browsers offer a recorder of their own for sound. */
  async captureAudio(): Promise<CapturedFile[] | undefined> {
    const microphone = await navigator.mediaDevices?.getUserMedia({ audio: true }).catch(() => undefined);
    if (!microphone) {
      return describe(await chooseFile({ accept: 'audio/*', capture: true }));
    }
    const modal = await this.modals.create({
      component: AudioRecorder,
      componentProps: { microphone },
      cssClass: 'audio-recorder',
      initialBreakpoint: 1,
      // Only its buttons close it: a tap or a push beside them would throw the recording away.
      breakpoints: [1],
      backdropDismiss: false,
    });
    await modal.present();
    return describe((await modal.onDidDismiss<File>()).data);
  }
}

function describe(file?: File): CapturedFile[] | undefined {
  return file && [{ name: file.name, fullPath: registerFile(file, file.name), type: file.type }];
}
