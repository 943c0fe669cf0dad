import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { PageState } from '@app/components/list/page-state';
import { QrCode } from '@app/components/qr-code/qr-code';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { onEvent } from '@app/core/events';
import { Loaded } from '@app/core/loaded';
import { reasonOf } from '@app/models/app-error';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { CodeAnswer, LinearService } from '@app/services/linear.service';
import dayjs from '@app/util/dayjs';

/** Milliseconds before its end in which a code gives way to the next one. */
const HEAD_START = 20_000;

/** The code with which a resident opens the gate. Each serves for some minutes, and a few times. */
@Component({
  selector: 'page-generate-qrcode',
  host: { '(document:visibilitychange)': 'wake()' },
  imports: [CustomLabelsPipe, Header, IonButton, IonContent, IonIcon, PageState, QrCode],
  templateUrl: './generate-qrcode-page.html',
  styleUrl: './generate-qrcode-page.scss',
})
export class GenerateQrcodePage {
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogs = inject(Dialogs);
  private readonly linearService = inject(LinearService);
  private readonly condo = injectCondo();
  private readonly residentQrCodeTime = this.condo.linear.residentQrCodeTime;
  private readonly residentQrCodeCredits = this.condo.linear.residentQrCodeCredits;

  protected readonly code = new Loaded(() =>
    this.linearService.generateResidentQrCode(this.condo._id).pipe(map(codeIn), takeUntilDestroyed(this.destroyRef)),
  );
  /** Why the gate stays shut, where that is the service's own word. */
  protected readonly refusal = computed(() => {
    const error = this.code.error();
    return error && reasonOf(error);
  });
  protected readonly dueTime = signal('');
  private timer?: ReturnType<typeof setTimeout>;
  private end = Infinity;

  constructor() {
    this.destroyRef.onDestroy(() => clearTimeout(this.timer));
    // Its last use is spent.
    onEvent('ACCESS-CODES-CHANGED', () => void this.replace());
    void this.generate();
  }

  protected async generate(): Promise<void> {
    clearTimeout(this.timer);
    await this.code.load();
    this.renewInTime();
  }

  /** Shows the next code once it is there. */
  private async replace(): Promise<void> {
    await this.code.refresh();
    this.renewInTime();
  }

  /** The next code comes while this one is still good: its owner may be on the way to the gate. */
  private renewInTime(): void {
    clearTimeout(this.timer);
    const life = this.residentQrCodeTime * 60_000;
    if (this.destroyRef.destroyed || !this.code.value() || !(life > 0)) {
      return;
    }
    if (this.code.status.isSuccess()) {
      this.end = Date.now() + life;
      this.dueTime.set(dayjs(this.end).format('HH:mm'));
      this.timer = setTimeout(() => void this.replace(), Math.max(life - HEAD_START, life / 2));
    } else {
      // Without a line this one stays, as long as it opens the gate.
      const next = () => void (Date.now() < this.end ? this.replace() : this.generate());
      this.timer = setTimeout(next, Math.min(HEAD_START, this.end - Date.now()));
    }
  }

  /** The timers of a phone sleep with it, and its owner now stands at the gate. */
  protected wake(): void {
    if (!document.hidden && Date.now() > this.end) {
      void this.generate();
    }
  }

  protected showInstructions(): void {
    const [minutes, credits] = [this.residentQrCodeTime, this.residentQrCodeCredits];
    void this.dialogs.alert({
      title: 'Como funciona',
      message: `Cada QR Code gerado é único e possui duração de ${minutes} minutos para uso.\nEste código possui ${credits} créditos, após utilizar ${credits} vezes, ele ficará inválido e será necessário gerar outro código.`,
    });
  }
}

/** @throws for an answer without a good code */
function codeIn({ result }: CodeAnswer): string {
  if (result?.resp_qr_code !== 'OK' || !result.qr_code) {
    throw new Error('No access code');
  }
  return result.qr_code;
}
