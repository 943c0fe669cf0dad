import { Component, ElementRef, inject, input, output, viewChild } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonIcon } from '@app/components/ion-icon';
import { safeAddress } from '@app/device/browser';
import { File } from '@app/models/file';
import { FileViewer } from './file-viewer';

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
  protected readonly viewer = inject(FileViewer);

  scrollBy(left: number): void {
    this.strip().nativeElement.scrollBy?.({ left, behavior: 'smooth' });
  }
}
