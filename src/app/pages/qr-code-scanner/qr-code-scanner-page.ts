import { Component, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { catchError, concat, EMPTY, map, Observable, take, throwIfEmpty } from 'rxjs';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Actions, Failure } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { injectPage, Navigation } from '@app/core/navigation';
import { openOverlays } from '@app/core/overlays';
import { SessionService } from '@app/core/session.service';
import { SCAN_ERRORS, ScanError, Scanner } from '@app/device/scanner';
import { AppError, ResponseError } from '@app/models/app-error';
import { Condo } from '@app/models/condo';
import { MaintenanceAction } from '@app/models/maintenance-action';
import { MaintenanceService } from '@app/services/maintenance.service';
import { PackageService } from '@app/services/package.service';
import { QrCodeService } from '@app/services/qr-code.service';
import { DefaultCondoService } from '@app/services/default-condo.service';
import { readPayload } from '@app/util/qr-code-payload';

const NO_DATA = 'Não foi possível buscar os dados. Verifique sua conexão e tente novamente.';
/** Milliseconds in which a person takes the phone away from the last code. */
const PAUSE = 1500;
const TICK = 250;

/** Reads a code with the camera and does what it asks for: takes a parcel, opens a door, begins a task. */
@Component({
  selector: 'page-qr-code-scanner',
  imports: [Field, FormFrame, Header, IonButton, IonContent, IonFooter, IonIcon, IonSpinner],
  templateUrl: './qr-code-scanner-page.html',
  styleUrl: './qr-code-scanner-page.scss',
})
export class QRCodeScannerPage {
  /** Gets the text as it was read: then the page does nothing else with it. */
  readonly changeDefaultBehaviorCallback = input<(text: string) => void>();
  readonly page = injectPage();

  private readonly actions = inject(Actions);
  private readonly condo = injectCondo();
  private readonly defaultCondo = inject(DefaultCondoService);
  private readonly dialogs = inject(Dialogs);
  private readonly maintenanceService = inject(MaintenanceService);
  private readonly navigation = inject(Navigation);
  private readonly packages = inject(PackageService);
  private readonly qrCodes = inject(QrCodeService);
  private readonly session = inject(SessionService);

  protected readonly ERRORS = SCAN_ERRORS;
  protected readonly scanError = signal<number | undefined>(undefined);
  protected readonly isReading = signal(false);
  protected readonly hasLight = signal(false);
  protected readonly lightOn = signal(false);
  /** For a machine without a camera. */
  protected readonly form = new FormGroup({ data: textControl() });
  private readonly preview = viewChild.required<ElementRef<HTMLVideoElement>>('preview');
  private scanner?: Scanner;
  private again?: ReturnType<typeof setTimeout>;
  /** The text that was dealt with last: a door opens once, however long the phone stays before its code. */
  private settled?: string;

  ionViewWillEnter(): void {
    void this.startScan();
  }

  ionViewWillLeave(): void {
    clearTimeout(this.again);
    this.scanner?.destroy();
    this.scanner = undefined;
    this.isReading.set(false);
  }

  protected async startScan(): Promise<void> {
    const scanner = (this.scanner = new Scanner(this.preview().nativeElement));
    try {
      await scanner.prepare();
    } catch (failure) {
      this.scanError.set((failure as ScanError).code);
      return;
    }
    if (this.scanner !== scanner) {
      // Left before the camera was there.
      scanner.destroy();
      return;
    }
    this.scanError.set(undefined);
    this.isReading.set(true);
    this.hasLight.set(scanner.hasLight());
    this.scan();
  }

  private scan(): void {
    if (this.isReading()) {
      void this.scanner?.scan((text) => void this.checkCode(text), this.settled);
    }
  }

  /**
   * After a wrong code, the right one may be at hand. The pause begins when no alert stands over the camera any more:
   * until then the old code is still in sight.
   */
  private rescan(pause = PAUSE): void {
    clearTimeout(this.again);
    this.again = setTimeout(() => {
      const rest = openOverlays().length ? PAUSE : pause - TICK;
      if (rest > 0) {
        this.rescan(rest);
      } else {
        this.scan();
      }
    }, TICK);
  }

  protected toggleLight(): void {
    this.lightOn.update((isOn) => !isOn);
    void this.scanner?.setLight(this.lightOn());
  }

  protected async dismiss(): Promise<void> {
    await this.page.close();
  }

  protected async checkCode(text: string): Promise<void> {
    const callback = this.changeDefaultBehaviorCallback();
    if (callback) {
      callback(text);
      await this.dismiss();
      return;
    }
    const payload = readPayload(text);
    switch (payload?.feature) {
      case 'ACCESS':
        return this.accessCommand(payload.id, text);
      case 'DELIVERY':
        return this.packageCommand(payload.id);
      case 'MAINTENANCE_ACTION':
        return this.maintenanceActionCommand(payload.id);
      default:
        await this.dialogs.alert({
          title: 'QR Code Inválido',
          message: `Confira se você está lendo o QR Code correto em seu(sua) ${this.condo.words.condo.singular}`,
        });
        this.settled = text;
        this.rescan();
    }
  }

  private async accessCommand(serial: string, text: string): Promise<void> {
    const outcome = await this.actions.run({
      loading: 'Enviando comando...',
      request: () => this.qrCodes.parseResidentQRCode(serial),
      success: 'Comando enviado com sucesso',
      failure: (error) => ({
        title: 'Não foi possível ler o QRCode',
        message: serverText(error) || 'Verifique sua conexão e tente novamente',
      }),
    });
    // Whoever was told to try again may do so without taking the phone away.
    this.settled = outcome.done || (outcome.error && serverText(outcome.error)) ? text : undefined;
    this.rescan();
  }

  private async packageCommand(occurrenceId: string): Promise<void> {
    await this.actions.run({
      loading: 'Carregando...',
      request: () => this.packages.closeWithQrCode(this.condo._id, occurrenceId),
      timeout: 15_000,
      success: 'Encomenda retirada com sucesso',
      failure: (error) => this.explain(error),
    });
    await this.dismiss();
  }

  private explain(error: AppError): Failure {
    const texts: Record<string, string> = {
      'The package has already been closed': 'Esta encomenda já foi retirada!',
      'The package does not belong to user residence': `Verifique se a encomenda foi enviada para sua(seu) ${this.condo.words.residence.singular}.`,
    };
    return { message: texts[serverText(error)] ?? NO_DATA };
  }

  private async maintenanceActionCommand(actionId: string): Promise<void> {
    const outcome = await this.actions.run({
      loading: 'Carregando...',
      request: () => this.findAction(actionId),
      timeout: 15_000,
      failure: () => ({ message: NO_DATA }),
    });
    if (outcome.done && (await this.goTo(outcome.value.condo))) {
      await this.navigation.push('CreateMaintenanceTaskPage', { maintenanceAction: outcome.value.action });
      // Going back from the task leads to whoever opened the scanner.
      await this.dismiss();
    } else {
      this.rescan();
    }
  }

  /** The code may hang in another condo of the person than the one on screen: a janitor looks after several. */
  private findAction(id: string): Observable<{ condo: Condo; action: MaintenanceAction }> {
    const askIn = (condo: Condo) =>
      this.maintenanceService.getMaintenanceActionById(condo._id, id).pipe(map((action) => ({ condo, action })));
    return askIn(this.condo).pipe(
      catchError((failure: AppError) => {
        const others = this.session.user!.approvedCondos.filter(({ _id }) => failure.type === 'RECORD_GONE' && _id !== this.condo._id);
        return concat(...others.map((condo) => askIn(condo).pipe(catchError(() => EMPTY)))).pipe(
          take(1),
          throwIfEmpty(() => failure),
        );
      }),
    );
  }

  /** Yields whether the app is in that condo by now. */
  private async goTo(condo: Condo): Promise<boolean> {
    if (condo !== this.condo) {
      await this.defaultCondo.changeDefaultCondo(this.session.user!, condo);
    }
    return this.session.user?.defaultCondo?._id === condo._id;
  }
}

/** Only what the service itself said; a lost connection has said nothing. */
function serverText(error: AppError): string {
  return error instanceof ResponseError ? error.originalErrorMessage : '';
}
