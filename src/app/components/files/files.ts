import { Component, ElementRef, inject, input, output, viewChild } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonIcon } from '@app/components/ion-icon';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { Navigation } from '@app/core/navigation';
import { safeAddress } from '@app/device/browser';
import { File } from '@app/models/file';

/** The pictures, clips and documents of a record: a tap shows or opens one. Without any, it takes no place. */
@Component({
  selector: 'app-files',
  imports: [IonIcon, IonSpinner],
  templateUrl: './files.html',
  styleUrl: './files.scss',
})
export class Files {
  readonly files = input.required<readonly File[]>();
  readonly canOpen = input(true);
  readonly canRemove = input(false);
  /** The position of the file to be taken out. */
  readonly remove = output<number>();

  protected readonly linkOf = safeAddress;
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');
  private readonly navigation: Navigation = inject(Navigation);
  private readonly photoViewer = inject(PhotoViewer);

  scrollBy(left: number): void {
    this.strip().nativeElement.scrollBy?.({ left, behavior: 'smooth' });
  }

  protected showFileViewer(file: File): void {
    if (file.isImage()) {
      void this.photoViewer.show(file.url);
    } else {
      void this.navigation.openModal('MediaPlayerPage', { file });
    }
  }
}
