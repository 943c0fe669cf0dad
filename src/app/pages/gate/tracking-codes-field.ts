import { Component, inject, input, model, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { NumberedTexts } from '@app/components/form/numbered-texts';
import { textControl } from '@app/components/form/text-control';
import { IonIcon } from '@app/components/ion-icon';
import { Navigation } from '@app/core/navigation';

/** The codes on a parcel's labels, typed or read with the camera. */
@Component({
  selector: 'tracking-codes-field',
  imports: [IonButton, IonIcon, IonInput, NumberedTexts, ReactiveFormsModule],
  template: `
    <h2>Código(s) de rastreio <small>(Opcional)</small></h2>
    <app-numbered-texts [(texts)]="trackingNumbers" />
    <ion-input
      fill="outline"
      placeholder="Adicione um código de rastreio"
      aria-label="Código de rastreio"
      autocapitalize="characters"
      enterkeyhint="done"
      [class.typed]="typed()"
      [maxlength]="length() ?? 18"
      [formControl]="trackingNumber"
      (keydown.enter)="$event.preventDefault(); pushTrackingNumber()"
    >
      @if (typed()) {
        <ion-button slot="end" fill="outline" aria-label="Adicionar código" (click)="pushTrackingNumber()">
          <ion-icon slot="icon-only" name="add" aria-hidden="true" />
        </ion-button>
      } @else {
        <ion-icon slot="start" name="add" aria-hidden="true" />
        @if (!length()) {
          <ion-button slot="end" fill="clear" aria-label="Ler código de barras" (click)="openBarCodeScanner()">
            <ion-icon slot="icon-only" name="barcode-outline" aria-hidden="true" />
          </ion-button>
        }
      }
    </ion-input>
    @if (isRefused()) {
      <span role="alert">* Insira exatamente {{ length() }} caracteres</span>
    }
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: var(--app-space-4);
    }
    :host([hidden]) {
      display: none;
    }
    [role='alert'] {
      color: var(--app-error);
      font-size: var(--app-text-small);
    }
    .typed {
      text-transform: uppercase;
    }
  `,
})
export class TrackingCodesField {
  readonly trackingNumbers = model.required<string[]>();
  /** The only length of a code that counts; any does without one. */
  readonly length = input<number>();

  private readonly navigation: Navigation = inject(Navigation);
  protected readonly trackingNumber = textControl();
  protected readonly typed = toSignal(this.trackingNumber.valueChanges);
  protected readonly isRefused = signal(false);

  /** For a form that is sent right now: takes in what was typed last. Yields false where that is no code. */
  finish(): boolean {
    return !this.trackingNumber.value || this.pushTrackingNumber();
  }

  protected pushTrackingNumber(): boolean {
    const code = this.trackingNumber.value;
    const isCode = [undefined, code.length].includes(this.length());
    this.isRefused.set(!isCode);
    if (isCode) {
      this.add(code);
      this.trackingNumber.reset();
    }
    return isCode;
  }

  protected openBarCodeScanner(): void {
    void this.navigation.push('QRCodeScannerPage', { changeDefaultBehaviorCallback: (text) => this.add(text) });
  }

  private add(code: string): void {
    if (code) {
      this.trackingNumbers.update((codes) => [...codes, code.toUpperCase()]);
    }
  }
}
