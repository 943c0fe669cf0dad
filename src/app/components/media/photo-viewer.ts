/*
 * Opens a picture in a modal and turns raw pointer events into gestures. Each pressed finger is
 * kept with its latest event; movement is the difference between that event and the next, and
 * changes either the scale or the offset that the template puts into the image's transform. A
 * release counts as a tap only if the press was not part of a pinch or a drag.
 */
import { Component, Injectable, input, OnDestroy, signal, ViewEncapsulation } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { injectPage } from '@app/core/navigation';
import { injectOverlay, OVERLAYS } from '@app/core/overlays';

/**
 * The upper limit of the scale; two taps zoom to half of it, 2.5.
 */
const LARGEST = 5;
/**
 * Milliseconds to wait for a second tap, so a single tap closes the page only after this delay.
 */
const DOUBLE_TAP = 280;

/** Shows one picture on the whole screen. */
@Injectable({ providedIn: 'root' })
export class PhotoViewer {
  private readonly modals = injectOverlay(OVERLAYS.modals);

  async show(url?: string): Promise<void> {
    if (url) {
      const modal = await this.modals.create({ component: PhotoPage, componentProps: { url }, cssClass: 'photo-viewer' });
      await modal.present();
    }
  }
}

/** A tap closes it, two taps or two fingers zoom, one finger moves the enlarged picture. */
@Component({
  selector: 'photo-page',
  imports: [IonButton, IonIcon, IonSpinner],
  encapsulation: ViewEncapsulation.None,
  template: `
    <div
      class="photo-stage"
      (pointerdown)="press($event)"
      (pointermove)="move($event)"
      (pointerup)="release($event)"
      (pointercancel)="fingers.delete($event.pointerId)"
    >
      @if (status() === 'failed') {
        <p>Não foi possível abrir a imagem.</p>
      } @else {
        <img
          alt="Imagem"
          draggable="false"
          [src]="url()"
          [hidden]="status() === 'loading'"
          [style.transform]="'translate(' + place().x + 'px,' + place().y + 'px) scale(' + scale() + ')'"
          (load)="status.set('shown')"
          (error)="status.set('failed')"
        />
      }
      @if (status() === 'loading') {
        <ion-spinner aria-label="Carregando..." />
      }
    </div>
    <ion-button fill="clear" aria-label="Fechar" (click)="close()"><ion-icon slot="icon-only" name="close" /></ion-button>
  `,
  styles: `
    ion-modal.photo-viewer {
      --width: 100%;
      --height: 100%;
      --border-radius: 0;
      --background: #000;
    }
    photo-page {
      color: #fff;
    }
    photo-page ion-button {
      position: absolute;
      top: calc(var(--ion-safe-area-top, 0px) + var(--app-space-2));
      right: var(--app-space-2);
      --color: #fff;
      --background: rgb(0 0 0 / 45%);
    }
    .photo-stage {
      height: 100%;
      display: grid;
      /* A row of its own height would let the ends of an upright picture stand out of the screen. */
      grid-template: 100% / 100%;
      place-items: center;
      overflow: hidden;
      touch-action: none;
    }
    .photo-stage img {
      grid-area: 1 / 1;
      max-width: 100%;
      max-height: 100%;
      /* Signatures are dark lines on nothing. */
      background: #fff;
    }
    .photo-stage ion-spinner {
      grid-area: 1 / 1;
    }
  `,
})
export class PhotoPage implements OnDestroy {
  readonly url = input.required<string>();

  protected readonly status = signal<'loading' | 'shown' | 'failed'>('loading');
  protected readonly scale = signal(1);
  protected readonly place = signal({ x: 0, y: 0 });
  /**
   * Entries must go on release and on cancel alike: one left behind would make the next single
   * press look like a second finger.
   */
  protected readonly fingers = new Map<number, PointerEvent>();
  private readonly page = injectPage();
  private moved = false;
  private closing?: ReturnType<typeof setTimeout>;

  ngOnDestroy(): void {
    // The close button can end the page while a tap is still waiting, and the timer would then
    // close it a second time.
    clearTimeout(this.closing);
  }

  protected press(event: PointerEvent): void {
    // A second finger marks the whole gesture as moved, so lifting the fingers after a pinch
    // neither closes the page nor zooms.
    this.moved = this.fingers.size > 0;
    this.fingers.set(event.pointerId, event);
  }

  protected move(event: PointerEvent): void {
    const before = this.fingers.get(event.pointerId);
    // A mouse also reports movement with no button pressed; such a pointer was never stored.
    if (!before) {
      return;
    }
    // Must be measured before the new event replaces the old one. Fingers going from 100 to 150
    // pixels apart turn scale 2 into 3.
    const span = this.span();
    this.fingers.set(event.pointerId, event);
    if (this.fingers.size === 2) {
      this.zoom((this.scale() * this.span()) / span);
    } else if (this.scale() > 1) {
      // The offset is applied outside the scale, so the picture follows the finger pixel for pixel
      // at any zoom.
      this.place.update(({ x, y }) => ({ x: x + event.clientX - before.clientX, y: y + event.clientY - before.clientY }));
      this.moved = true;
    }
  }

  protected release(event: PointerEvent): void {
    this.fingers.delete(event.pointerId);
    if (this.moved) {
      return;
    }
    // A pending timer means this is the second tap: it cancels the closing and toggles between
    // full view and enlarged.
    if (this.closing) {
      clearTimeout(this.closing);
      this.closing = undefined;
      this.zoom(this.scale() > 1 ? 1 : LARGEST / 2);
    } else {
      this.closing = setTimeout(() => this.close(), DOUBLE_TAP);
    }
  }

  protected close(): void {
    void this.page.close();
  }

  private span(): number {
    const [one, other] = [...this.fingers.values()];
    return other ? Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) : 1;
  }

  /**
   * Keeps the scale between 1 and 5, so a pinch that works out at 6 stays at 5. Back at 1 the
   * offset is cleared, since one finger can't move the picture there and it would stay off centre.
   */
  private zoom(scale: number): void {
    this.scale.set(Math.min(LARGEST, Math.max(1, scale)));
    if (this.scale() === 1) {
      this.place.set({ x: 0, y: 0 });
    }
  }
}
