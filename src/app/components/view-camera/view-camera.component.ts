/*
 * Paints the snapshots of one camera onto a canvas, each over the last. The camera is read once,
 * in ngOnInit; from then on the status chooses between skeleton, error state and canvas, and a
 * retry from the error state opens a new stream. The canvas stays in the template and is merely
 * hidden, because the first picture is drawn before the status turns to success.
 */
import { Component, DestroyRef, ElementRef, inject, input, OnInit, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { videocamOffOutline } from 'ionicons/icons';
import { PageState } from '@app/components/list/page-state';
import { Camera } from '@app/models/camera';
import { Status } from '@app/models/status';
import { snapshotsOf } from './snapshots';

// A drawing in the code, not a file: without a connection it couldn't be loaded.
addIcons({ videocamOffOutline });

/** Shows what a camera sees now, for as long as it's on the screen. */
@Component({
  selector: 'app-view-camera',
  imports: [IonSkeletonText, PageState],
  template: `
    @if (status.isDownloading()) {
      <ion-skeleton-text animated aria-label="Carregando..." />
    } @else if (status.isError()) {
      <app-page-state kind="error" icon="videocam-off-outline" [text]="failure" (retry)="setSnapshot(camera()!)" />
    }
    <canvas #canvas role="img" [attr.aria-label]="'Imagem ao vivo: ' + camera()?.name" [hidden]="!status.isSuccess()"></canvas>
  `,
  styles: `
    :host {
      display: block;
    }
    ion-skeleton-text {
      height: min(55vw, var(--highest, 75vh));
      margin: 0;
      --border-radius: 0;
    }
    /* Also where the phone lies on its side, the whole picture is in sight. */
    canvas {
      display: block;
      max-width: 100%;
      max-height: var(--highest, 75vh);
      margin: 0 auto;
    }
  `,
})
export class ViewCameraComponent implements OnInit {
  readonly camera = input<Camera>();

  /**
   * Handed to takeUntilDestroyed, which can't inject it itself when called from ngOnInit or a
   * retry.
   */
  private readonly destroyRef = inject(DestroyRef);
  protected readonly status = new Status();
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  protected readonly failure = [
    'Não foi possível obter a imagem da câmera...',
    'Isso geralmente acontece quando a câmera está configurada de forma errada ou está inacessível.',
    'Se o problema persistir procure o responsável pelas câmeras.',
  ].join('\n\n');

  ngOnInit(): void {
    const camera = this.camera();
    if (camera) {
      this.setSnapshot(camera);
    }
  }

  /**
   * Doesn't end an earlier stream. The template calls it only in the error state, when the earlier
   * one is already over.
   */
  protected setSnapshot(camera: Camera): void {
    this.status.setAsDownloading();
    snapshotsOf(camera)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (picture) => {
          draw(picture, this.canvas().nativeElement);
          this.status.setAsSuccess();
        },
        error: () => this.status.setAsError(),
      });
  }
}

/** A browser keeps the pictures of an `img` in memory, hundreds of megabytes within minutes. */
function draw(picture: ImageBitmap, canvas: HTMLCanvasElement): void {
  const { width, height } = picture;
  // Setting a canvas's size clears it, even to the same value, so it is set only when the
  // picture's size differs.
  if (canvas.width !== width || canvas.height !== height) {
    Object.assign(canvas, { width, height });
  }
  canvas.getContext('2d')!.drawImage(picture, 0, 0);
  // Frees the bitmap without waiting for garbage collection. It has to come after drawImage, which
  // can't draw a closed one.
  picture.close();
}
