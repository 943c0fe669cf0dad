import { ElementRef, inject, Injectable, reflectComponentType, Type } from '@angular/core';
import { getMode, mdTransitionAnimation } from '@ionic/core/components';
import { isIos } from '@app/device/platform';
import { Dialogs } from './dialogs';
import { hasNewerBuild } from './newer-build';
import { injectOverlay, openOverlays, OVERLAYS } from './overlays';
import { loadPage, PageArguments, PageName, PageResult } from './page-table';

interface ModalLook {
  cssClass?: string;
}

/** A page that is loading. Going back cancels it, unless it is a new first page, below which there is nothing. */
interface Opening {
  as: 'root' | 'page' | 'overlay';
}

/**
 * Milliseconds in which a page comes in. They are few because a moving page can't be touched, and the gate has a queue.
 * iPhones keep their own pace.
 */
const ENTRANCE = 150;

/**
 * Opens pages by name: on the one navigation stack, as a modal or as a popover. Parameters are handed on as the
 * live objects they are; they never reach the address, the history or storage, since some hold passwords.
 */
@Injectable({ providedIn: 'root' })
export class Navigation {
  private readonly modals = injectOverlay(OVERLAYS.modals);
  private readonly popovers = injectOverlay(OVERLAYS.popovers);
  private readonly dialogs = inject(Dialogs);
  private nav!: HTMLIonNavElement;
  private readonly opening = new Map<PageName, Opening>();
  private wayHome?: Promise<void>;
  private readonly closing = new WeakSet<HTMLElement>();
  private readonly openers = new WeakMap<HTMLElement, (result: unknown) => void>();

  attach(nav: HTMLIonNavElement): void {
    this.nav = nav;
    nav.addEventListener('ionNavDidChange', forgetCursor);
    nav.addEventListener('ionNavDidChange', () => announcePage(nav));
    if (getMode() === 'ios') {
      // The first page comes without this code, and needs the line for itself.
      nav.addEventListener('ionNavDidChange', () => void slideLikeIphones(nav), { once: true });
    } else {
      // The framework would fetch it at the first tap, before it shows the page.
      nav.animation = mdTransitionAnimation;
    }
    nav.addEventListener('click', ({ target }) => (target as HTMLElement).closest('ion-back-button') && this.callOff());
  }

  /** Resolves once the page is shown. */
  async setRoot<N extends PageName>(name: N, ...[params]: PageArguments<N>): Promise<void> {
    await this.open(name, (component) => this.nav.setRoot(component as never, params as never), { as: 'root' });
  }

  /** Resolves with whether the page was opened. */
  push<N extends PageName>(name: N, ...[params]: PageArguments<N>): Promise<boolean> {
    return this.pushWith(name, () => params);
  }

  /** Opens a page and resolves with what it closes with, or with nothing when the person goes back. */
  async ask<N extends PageName>(name: N, ...params: PageArguments<N>): Promise<PageResult<N> | undefined> {
    // Another page may have come on top, which answers somebody else.
    const page = (await this.push(name, ...params)) && (await this.nav.getActive())?.element;
    return page ? new Promise((resolve) => this.openers.set(page, resolve as (result: unknown) => void)) : undefined;
  }

  /** Opens any page, as a tile or a notification does, with those of the parameters that it knows. */
  async pushByName(name: PageName, params: object = {}): Promise<void> {
    await this.pushWith(name, (component) => {
      const inputs = reflectComponentType(component)?.inputs.map(({ templateName }) => templateName);
      return Object.fromEntries(Object.entries(params).filter(([input]) => inputs?.includes(input)));
    });
  }

  private async pushWith(name: PageName, paramsOf: (component: Type<unknown>) => object | undefined): Promise<boolean> {
    const duration = isIos() ? undefined : ENTRANCE;
    const show = (component: Type<unknown>) => this.nav.push(component as never, paramsOf(component) as never, { duration });
    return !!(await this.open(name, show, { as: 'page' }));
  }

  async pop(): Promise<void> {
    this.callOff();
    await this.nav.pop();
  }

  /** Cancels pages that are still loading, as when the person goes back. Returns whether there were any. */
  callOff(kinds: Opening['as'][] = ['page', 'overlay']): boolean {
    const unwanted = [...this.opening].filter(([, { as }]) => kinds.includes(as));
    unwanted.forEach(([name]) => this.opening.delete(name));
    return unwanted.length > 0;
  }

  /** Goes back to the first page and closes everything above it. Two calls at once are one. */
  popToRoot(): Promise<void> {
    this.wayHome ??= this.closeAllButRoot().finally(() => (this.wayHome = undefined));
    return this.wayHome;
  }

  private async closeAllButRoot(): Promise<void> {
    for (const overlay of openOverlays().reverse()) {
      await overlay.dismiss();
    }
    if (await this.canGoBack()) {
      await this.nav.popToRoot();
    }
  }

  async canGoBack(): Promise<boolean> {
    return this.nav.canGoBack();
  }

  /** Whether the page of that name is on top of the stack. */
  async isActive(name: PageName): Promise<boolean> {
    const active = await this.nav.getActive();
    return !!active && active.component === (await loadPage(name));
  }

  /** Opens the page over the present one and yields what it closes with, or nothing. */
  openModal<N extends PageName>(name: N, ...[params, look]: PageArguments<N, [look?: ModalLook]>): Promise<PageResult<N> | undefined> {
    return this.openOver(this.modals, name, { componentProps: params, ...look });
  }

  /** Opens a small page beside what was tapped. */
  openPopover<N extends PageName>(name: N, event: Event, ...[params]: PageArguments<N>): Promise<PageResult<N> | undefined> {
    return this.openOver(this.popovers, name, {
      componentProps: params,
      event,
      htmlAttributes: { role: 'dialog', 'aria-label': 'Opções' },
    });
  }

  /** Loads a page's code before it is needed. */
  preload(...names: PageName[]): void {
    for (const name of names) {
      loadPage(name).catch(() => undefined);
    }
  }

  /** Closes the page that `element` belongs to, wherever it stands by now. */
  async close(element: HTMLElement, result?: unknown): Promise<void> {
    const overlay = element.closest<HTMLIonModalElement | HTMLIonPopoverElement>('ion-modal, ion-popover');
    if (overlay) {
      await overlay.dismiss(result);
      return;
    }
    // A page that is closing is still there: a second tap would close the one below it.
    if (this.closing.has(element)) {
      return;
    }
    this.closing.add(element);
    if ((await this.nav.getActive())?.element === element) {
      await this.nav.pop();
    } else {
      for (let index = (await this.nav.getLength()) - 1; index > 0; index--) {
        if ((await this.nav.getByIndex(index))?.element === element) {
          await this.nav.removeIndex(index);
        }
      }
    }
    this.openers.get(element)?.(result);
  }

  private async openOver<N extends PageName>(
    overlays: { create(options: never): Promise<HTMLIonModalElement | HTMLIonPopoverElement> },
    name: N,
    options: object,
  ): Promise<PageResult<N> | undefined> {
    const overlay = await this.open(name, async (component, isWanted) => {
      const created = await overlays.create({ component, ...options } as never);
      // Whoever has gone back meanwhile would find a menu over the page below.
      if (!isWanted()) {
        created.remove();
        return undefined;
      }
      await created.present();
      return created;
    });
    return (await overlay?.onDidDismiss<PageResult<N>>())?.data;
  }

  /** Opens a page once, however often the same thing is tapped while it is loading. */
  private async open<T>(
    name: PageName,
    show: (component: Type<unknown>, isWanted: () => boolean) => Promise<T>,
    opening: Opening = { as: 'overlay' },
  ): Promise<T | undefined> {
    if (this.opening.has(name)) {
      return undefined;
    }
    if (opening.as === 'page') {
      // A tap on something else replaces a page that takes long to load.
      this.callOff(['page']);
    }
    this.opening.set(name, opening);
    const isWanted = () => this.opening.get(name) === opening;
    try {
      const component = await this.load(name);
      return component && isWanted() ? await show(component, isWanted) : undefined;
    } finally {
      if (isWanted()) {
        this.opening.delete(name);
      }
    }
  }

  private async load(name: PageName): Promise<Type<unknown> | undefined> {
    // On a slow line, people would think that the tap was lost.
    const waiting = setTimeout(() => document.body.classList.add('opens-page'), 300);
    try {
      return await loadPage(name);
    } catch {
      const isNewer = await hasNewerBuild();
      if (isNewer === undefined) {
        await this.dialogs.failure('Não foi possível abrir a página. Verifique sua conexão e tente novamente.', 3000);
        return undefined;
      }
      // Browsers remember that they didn't get a file, and don't ask for it again.
      const title = isNewer ? 'Nova versão disponível' : 'Não foi possível abrir a página';
      const message = 'Recarregue o aplicativo para abrir esta página.';
      if (await this.dialogs.confirm({ title, message, no: 'Agora não', yes: 'Recarregar' })) {
        location.reload();
      }
      return undefined;
    } finally {
      clearTimeout(waiting);
      document.body.classList.remove('opens-page');
    }
  }
}

/**
 * Removes the last cursor from the hidden page below: in each frame, the browser would search all rows of the shown
 * page for it. A field in use keeps its cursor.
 */
function forgetCursor(): void {
  const field = document.activeElement?.closest('input, textarea, [contenteditable]');
  if (!field || field.closest('.ion-page-hidden')) {
    getSelection()?.removeAllRanges();
  }
}

async function slideLikeIphones(nav: HTMLIonNavElement): Promise<void> {
  nav.animation = (await import('./iphone-transition')).iphoneTransition;
}

/** Gives the new page the focus, so that screen readers read it out. */
function announcePage(nav: HTMLIonNavElement): void {
  const page = [...nav.querySelectorAll(':scope > .ion-page:not(.ion-page-hidden)')].at(-1);
  if (page && !page.contains(document.activeElement)) {
    page.querySelector<HTMLElement>('ion-title')?.focus({ preventScroll: true });
  }
}

/** A page's handle on itself. It closes the same way on the stack and in a modal. */
export interface Page<Result> {
  close(result?: Result): Promise<void>;
}

export function injectPage<Result = void>(): Page<Result> {
  const navigation = inject(Navigation);
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  return { close: (result) => navigation.close(element, result) };
}
