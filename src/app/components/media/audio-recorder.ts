/*
 * Records sound from a microphone stream that is already open, starting as soon as the component
 * is initialised, and shows the time elapsed. Finishing stops the recorder, joins the collected
 * parts into a `File` and closes the page with it; cancelling closes the page without a result.
 * Either way the microphone is released when the component is destroyed.
 */
import { Component, input, OnDestroy, OnInit, signal, ViewEncapsulation } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import { injectPage } from '@app/core/navigation';

/** Sound that every browser plays stands first. */
const TYPES = ['audio/mp4;codecs=mp4a.40.2', 'audio/webm;codecs=opus'];

@Component({
  selector: 'audio-recorder',
  imports: [IonButton, IonIcon],
  encapsulation: ViewEncapsulation.None,
  template: `
    <p class="time" role="timer"><span class="dot"></span>{{ minutes() }}</p>
    <ion-button expand="block" (click)="finish()"><ion-icon slot="start" name="stop" />Concluir gravação</ion-button>
    <ion-button expand="block" fill="clear" (click)="page.close()">Cancelar</ion-button>
  `,
  styles: `
    ion-modal.audio-recorder {
      --height: auto;
    }
    audio-recorder {
      display: block;
      padding: var(--app-space-5) var(--app-space-4) calc(var(--app-space-4) + var(--ion-safe-area-bottom, 0px));
    }
    audio-recorder .time {
      margin: 0 0 var(--app-space-4);
      text-align: center;
      font-size: var(--app-text-title);
      font-variant-numeric: tabular-nums;
    }
    audio-recorder .dot {
      display: inline-block;
      width: 0.75em;
      height: 0.75em;
      margin-right: var(--app-space-2);
      border-radius: 50%;
      background: var(--app-error);
    }
  `,
})
export class AudioRecorder implements OnInit, OnDestroy {
  readonly microphone = input.required<MediaStream>();

  protected readonly page = injectPage<File>();
  protected readonly minutes = signal('0:00');
  private readonly parts: Blob[] = [];
  private recorder!: MediaRecorder;
  private clock?: ReturnType<typeof setInterval>;

  ngOnInit(): void {
    // If neither type is supported, `find` gives undefined and the browser picks the format, which
    // is why `finish` reads the type from the recorder.
    this.recorder = new MediaRecorder(this.microphone(), { mimeType: TYPES.find((type) => MediaRecorder.isTypeSupported(type)) });
    this.recorder.ondataavailable = ({ data }) => this.parts.push(data);
    this.recorder.start();
    const start = Date.now();
    // Measured from the start instead of counting ticks, so late ticks add no error: 75400 ms
    // gives 75 seconds, shown as 1:15.
    this.clock = setInterval(() => {
      const seconds = Math.floor((Date.now() - start) / 1000);
      this.minutes.set(`${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`);
    }, 250);
  }

  /**
   * The stream was opened by the caller but is ended here; otherwise the microphone would stay on
   * after the page closes.
   */
  ngOnDestroy(): void {
    clearInterval(this.clock);
    this.microphone()
      .getTracks()
      .forEach((track) => track.stop());
  }

  protected finish(): void {
    // Set before `stop()`, and the file is built only here, because the recorder delivers its last
    // data just before this event.
    this.recorder.onstop = () => {
      const type = this.recorder.mimeType.split(';')[0];
      // The ending ".webm" would make it a video.
      const name = `${new Date().toISOString()}.${type === 'audio/mp4' ? 'm4a' : 'weba'}`;
      void this.page.close(new File(this.parts, name, { type }));
    };
    this.recorder.stop();
  }
}
