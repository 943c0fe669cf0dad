import { Component, inject, input, model, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TextListField } from '@app/components/form/text-list-field';
import { IonIcon } from '@app/components/ion-icon';
import { Navigation } from '@app/core/navigation';

/** The codes on a parcel's labels, typed or read with the camera. */
@Component({
  selector: 'tracking-codes-field',
  imports: [IonButton, IonIcon, TextListField],
  template: `
    <h2>Código(s) de rastreio <small>(Opcional)</small></h2>
    <app-text-list-field
      placeholder="Adicione um código de rastreio"
      label="Código de rastreio"
      addLabel="Adicionar código"
      [isCode]="true"
      [maxlength]="length() ?? 18"
      [accepts]="accepts"
      [(texts)]="trackingNumbers"
    >
      @if (!length()) {
        <ion-button end slot="end" fill="clear" aria-label="Ler código de barras" (click)="openBarCodeScanner()">
          <ion-icon slot="icon-only" name="barcode-outline" aria-hidden="true" />
        </ion-button>
      }
    </app-text-list-field>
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
  `,
})
export class TrackingCodesField {
  readonly trackingNumbers = model.required<string[]>();
  /** The only length of a code that counts; any does without one. */
  readonly length = input<number>();

  private readonly navigation = inject(Navigation);
  private readonly field = viewChild.required(TextListField);
  protected readonly isRefused = signal(false);

  /** For a form that is sent right now: takes in what was typed last. Yields false where that is no code. */
  finish(): boolean {
    return this.field().add();
  }

  protected readonly accepts = (code: string): boolean => {
    const isCode = [undefined, code.length].includes(this.length());
    this.isRefused.set(!isCode);
    return isCode;
  };

  protected openBarCodeScanner(): void {
    void this.navigation.push('QRCodeScannerPage', {
      changeDefaultBehaviorCallback: (code) => code && this.trackingNumbers.update((codes) => [...codes, code.toUpperCase()]),
    });
  }
}
