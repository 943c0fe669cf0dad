import { ChangeDetectionStrategy, Component, computed, input, ViewEncapsulation } from '@angular/core';
import { IonButton, IonContent, IonFooter, IonToolbar } from '@ionic/angular';
import { File } from '../../../models/file';
import { injectPage } from '../../../services/navigation';

/** Plays a video or a sound file over the page that it was opened from. */
@Component({
  selector: 'page-media-player',
  imports: [IonButton, IonContent, IonFooter, IonToolbar],
  changeDetection: ChangeDetectionStrategy.OnPush,
  encapsulation: ViewEncapsulation.None,
  templateUrl: './media-player-page.html',
  styleUrl: './media-player-page.scss',
})
export class MediaPlayerPage {
  readonly file = input<File>();

  readonly page = injectPage();
  protected readonly type = computed(() => (this.file()?.isAudio() ? 'AUDIO' : this.file()?.isVideo() ? 'VIDEO' : undefined));

  dismiss(): void {
    void this.page.close();
  }
}
