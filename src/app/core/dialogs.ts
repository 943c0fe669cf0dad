import { Injectable } from '@angular/core';
import { alertCircle, checkmarkCircle } from 'ionicons/icons';
import { debounceTime, fromEvent } from 'rxjs';
import { isIos } from '@app/device/platform';
import { soundSiren } from '@app/device/siren';
import { injectOverlay, OVERLAYS } from './overlays';

export interface DialogButton {
  text: string;
  role?: 'cancel' | 'destructive';
  /** Runs once the dialog has closed. */
  handler?: () => void;
}

export interface AlertOptions {
  title?: string;
  subTitle?: string;
  message?: string;
  /** The buttons. A text alone is one that only closes. */
  buttons?: (string | DialogButton)[];
}

export interface Question extends Omit<AlertOptions, 'buttons'> {
  /** The text for "no". `false` leaves one button, for a mere announcement. */
  no?: string | false;
  yes?: string;
  destructive?: boolean;
}

interface Prompt {
  title: string;
  message?: string;
  cancel?: string;
  submit: string;
  /** A phrase that has to be typed before `submit` can be tapped. Its first capital and a blank at its end don't matter. */
  phrase?: string;
}

interface TextField {
  placeholder?: string;
  value?: string;
  type?: 'text' | 'email' | 'decimal';
  maxlength?: number;
}

export interface SheetButton extends DialogButton {
  icon?: string;
}

interface Loading {
  /** Shows another text. */
  say(message: string): void;
  /** Closes the overlay. It may have been closed already. */
  dismiss(): Promise<void>;
}

/** Drawings in the code, not files: an icon that tells of a lost connection couldn't be loaded. */
const TOAST_ICONS = { success: checkmarkCircle, failure: alertCircle };

/** Alerts, toasts, action sheets and loading overlays. Their texts are always plain text. */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  private readonly alerts = injectOverlay(OVERLAYS.alerts);
  private readonly sheets = injectOverlay(OVERLAYS.sheets);
  private readonly loadings = injectOverlay(OVERLAYS.loadings);
  private readonly toasts = injectOverlay(OVERLAYS.toasts);

  /** Resolves when the alert is on screen. */
  async alert(options: AlertOptions): Promise<void> {
    const { title, subTitle, message, buttons = ['Ok'] } = options;
    let chosen: DialogButton | undefined;
    const alert = await this.alerts.create({
      header: title,
      subHeader: subTitle,
      message,
      buttons: buttons
        .map((button): DialogButton => (typeof button === 'string' ? { text: button, role: 'cancel' } : button))
        .map((button) => ({ text: button.text, role: button.role, handler: () => void (chosen = button) })),
    });
    void alert.onDidDismiss().then(() => chosen?.handler?.());
    await alert.present();
  }

  /**
   * A call for help: red, with a siren, and not closed by a tap beside it. It resolves when the person has seen it, or
   * with true when it was `answered` elsewhere.
   */
  async alarm({ title, subTitle, message }: Omit<AlertOptions, 'buttons'>, answered: Promise<void>): Promise<boolean> {
    const alert = await this.alerts.create({
      header: title,
      subHeader: subTitle,
      message,
      cssClass: 'alarm',
      backdropDismiss: false,
      buttons: [{ text: 'Ok', role: 'cancel' }],
    });
    const closed = alert.onDidDismiss();
    await alert.present();
    const silence = soundSiren();
    void answered.then(() => alert.dismiss(undefined, 'answered'));
    const { role } = await closed;
    silence();
    return role === 'answered';
  }

  /** Asks a question and yields the answer; closing it any other way counts as "no". */
  async confirm(options: Question): Promise<boolean> {
    const { title, subTitle, message, no = 'Não', yes = 'Sim', destructive } = options;
    const alert = await this.alerts.create({
      header: title,
      subHeader: subTitle,
      message,
      buttons: [
        ...(no ? [{ text: no, role: 'cancel' }] : []),
        { text: yes, role: 'yes', cssClass: destructive ? 'destructive' : undefined },
      ],
    });
    const closed = alert.onDidDismiss();
    await alert.present();
    return (await closed).role === 'yes';
  }

  /**
   * Asks for a line of text, without the blanks at its ends. `accepts` may refuse it: then the question stays open. Yields
   * nothing when it is closed.
   */
  async prompt({
    accepts = () => true,
    ...options
  }: Prompt & TextField & { accepts?: (text: string) => boolean }): Promise<string | undefined> {
    const { placeholder, value, type, maxlength, ...question } = options;
    const fields = { text: { placeholder, value, type, maxlength } };
    const answer = await this.promptAll({ ...question, fields, accepts: ({ text }) => accepts(text.trim()) });
    return answer?.text.trim();
  }

  /** Asks for several lines, each by its name. */
  async promptAll<Name extends string>(
    options: Prompt & { fields: Record<Name, TextField>; accepts: (texts: Record<Name, string>) => boolean },
  ): Promise<Record<Name, string> | undefined> {
    const { title, message, cancel = 'Cancelar', submit, phrase, fields, accepts } = options;
    const alert = await this.alerts.create({
      header: title,
      message,
      inputs: Object.entries<TextField>(fields).map(([name, { placeholder, value = '', type = 'text', maxlength }]) => ({
        name,
        placeholder,
        value,
        type: type === 'email' ? type : 'text',
        attributes: { maxlength, inputmode: type === 'decimal' ? type : undefined },
      })),
      buttons: [
        { text: cancel, role: 'cancel' },
        { text: submit, role: 'submit', handler: accepts },
      ],
    });
    await alert.present();
    if (phrase) {
      lockUntilTyped(alert, phrase);
    }
    const { data, role } = await alert.onDidDismiss<{ values: Record<Name, string> }>();
    return role === 'submit' ? data?.values : undefined;
  }

  /** Asks for one of a few choices, by the texts that stand for them. Yields nothing when it is closed. */
  async choose<T extends string>(options: {
    title: string;
    message?: string;
    choices: readonly { value: T; label: string }[];
    submit: string;
    /** The toast when nothing was chosen. The question stays open. */
    missing: string;
  }): Promise<T | undefined> {
    const { title, message, choices, submit, missing } = options;
    const alert = await this.alerts.create({
      header: title,
      message,
      inputs: choices.map(({ value, label }) => ({ type: 'radio', value, label })),
      buttons: [
        { text: 'Cancelar', role: 'cancel' },
        {
          text: submit,
          role: 'submit',
          handler: (choice?: T) => {
            if (!choice) {
              void this.toast(missing);
            }
            return !!choice;
          },
        },
      ],
    });
    await alert.present();
    const { data, role } = await alert.onDidDismiss<{ values: T }>();
    return role === 'submit' ? data?.values : undefined;
  }

  /**
   * Says something in passing, above the text box or round button of the page.
   * @param duration 0 stays until it is closed, which needs a button
   * @returns the toast, whose message may still change
   */
  async toast(message: string, duration = 2000, closeButton?: string, kind?: keyof typeof TOAST_ICONS): Promise<HTMLIonToastElement> {
    const toast = await this.toasts.create({
      message,
      duration,
      buttons: closeButton ? [{ text: closeButton, role: 'cancel' }] : [],
      position: 'bottom',
      icon: kind && TOAST_ICONS[kind],
    });
    // The footer is looked up last: the page may have closed meanwhile.
    const footer = footerOnTop();
    toast.positionAnchor = footer;
    toast.cssClass = [kind ?? '', footer ? '' : 'above-button', closeButton ? '' : 'passing'];
    await toast.present();
    return toast;
  }

  success(message: string, duration?: number): Promise<unknown> {
    return this.toast(message, duration, undefined, 'success');
  }

  failure(message: string, duration = 2500): Promise<unknown> {
    return this.toast(message, duration, undefined, 'failure');
  }

  /**
   * Offers what can be done; `false` stands for what can't be done now.
   * @param options.cancel the last button, which only closes
   */
  async sheet(options: { title?: string; buttons: readonly (SheetButton | false)[]; cancel?: string }): Promise<void> {
    const { title, cancel } = options;
    const buttons = options.buttons.filter((button) => !!button);
    if (cancel) {
      buttons.push({ text: cancel, icon: isIos() ? undefined : 'close', role: 'cancel' });
    }
    const sheet = await this.sheets.create({
      header: title,
      buttons: buttons.map(({ text, icon, role }, index) => ({ text, icon, role, data: index })),
    });
    void sheet.onDidDismiss<number>().then(({ data }) => data !== undefined && buttons[data]?.handler?.());
    await sheet.present();
  }

  loading(message: string): Loading {
    const shown = this.loadings.create({ message }).then(
      async (loading) => {
        await loading.present();
        return loading;
      },
      // The overlay's code may fail to load on a bad line. The action goes on without it.
      () => undefined,
    );
    return {
      say: (text) => void shown.then((loading) => loading && (loading.message = text)),
      dismiss: async () => {
        await (await shown)?.dismiss();
      },
    };
  }
}

/** The text box or buttons of the page or modal on top, which a toast must not cover. */
function footerOnTop(): HTMLElement | undefined {
  const onTop = [...document.querySelectorAll('ion-modal:not(.overlay-hidden), ion-nav > .ion-page:not(.ion-page-hidden)')].at(-1);
  return [...(onTop?.querySelectorAll<HTMLElement>('ion-footer') ?? [])].find(({ offsetHeight }) => offsetHeight);
}

function lockUntilTyped(alert: HTMLIonAlertElement, phrase: string): void {
  const submit = alert.querySelector<HTMLButtonElement>('.alert-button-role-submit')!;
  submit.disabled = true;
  fromEvent(alert, 'input')
    .pipe(debounceTime(500))
    .subscribe(({ target }) => (submit.disabled = (target as HTMLInputElement).value.trim().toLowerCase() !== phrase));
}
