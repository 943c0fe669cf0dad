/*
 * Lets the user draw on a canvas sized to the screen and returns the drawing as a data URL. The
 * Ionic page hooks set the order: the listener for rotation is added on entering, the pad is made
 * once the page has entered, and the listener goes on leaving.
 */
import { Component, ElementRef, inject, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { Header } from '@app/components/header/header';
import SignaturePad from 'signature_pad';
import { hideKeyboard } from '@app/device/keyboard';
import { Dialogs } from '@app/core/dialogs';
import { injectPage } from '@app/core/navigation';

/** Takes a signature drawn with the finger, and closes with it as a picture in a data URL. */
@Component({
  selector: 'signature-modal',
  imports: [Header, IonButton, IonContent, IonFooter],
  templateUrl: './signature-modal.html',
  styleUrl: './signature-modal.scss',
})
export class SignatureModal {
  readonly page = injectPage<{ signature: string }>();
  private readonly dialogs = inject(Dialogs);
  /**
   * Asks for the element, because a reference on a component would otherwise yield its instance,
   * which has no client size.
   */
  private readonly content = viewChild.required<unknown, ElementRef<HTMLElement>>('content', { read: ElementRef });
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('signature');
  private readonly orientation = matchMedia('(orientation: portrait)');
  /**
   * Kept in a field because removeEventListener needs the very function that was added. The delay
   * gives the layout time to take its new size before it is measured.
   */
  private readonly onTurn = () => setTimeout(() => this.setCanvasSize(), 500);
  private pad?: SignaturePad;

  ionViewWillEnter(): void {
    hideKeyboard();
    this.orientation.addEventListener('change', this.onTurn);
  }

  ionViewDidEnter(): void {
    this.setCanvasSize();
  }

  ionViewWillLeave(): void {
    this.orientation.removeEventListener('change', this.onTurn);
  }

  async save(): Promise<void> {
    // The pad doesn't exist until the page has entered, and that counts as blank too.
    if (!this.pad || this.pad.isEmpty()) {
      await this.dialogs.alert({ title: 'Assinatura em branco', message: 'Sua assinatura não pode ser vazia.', buttons: ['Ok'] });
      return;
    }
    await this.page.close({ signature: this.pad.toDataURL() });
  }

  clear(): void {
    this.pad?.clear();
  }

  /** A canvas loses its drawing when its size changes. */
  private setCanvasSize(): void {
    const { clientWidth, clientHeight } = this.content().nativeElement;
    const canvas = this.canvas().nativeElement;
    canvas.width = clientWidth - 15;
    // An area of 390 by 700 gives a canvas of 375 by 420; turned to 800 by 330 it gives 785 by
    // 270.
    canvas.height = canvas.width > clientHeight ? clientHeight - 60 : Math.floor(clientHeight * 0.6);
    // Detaches the old pad's listeners; otherwise two pads would draw on the same canvas.
    this.pad?.off();
    this.pad = new SignaturePad(canvas, { minWidth: 0.4, maxWidth: 1.7 });
  }
}
