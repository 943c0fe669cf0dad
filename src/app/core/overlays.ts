import { EnvironmentInjector, inject, runInInjectionContext, Type } from '@angular/core';

// Overlays are a quarter of the framework's code, and the first page shows none: they are loaded later.
export const OVERLAYS = {
  alerts: () => import('@ionic/angular/alert-controller').then((m) => m.AlertController),
  loadings: () => import('@ionic/angular/loading-controller').then((m) => m.LoadingController),
  modals: () => import('@ionic/angular/modal-controller').then((m) => m.ModalController),
  popovers: () => import('@ionic/angular/popover-controller').then((m) => m.PopoverController),
  sheets: () => import('@ionic/angular/action-sheet-controller').then((m) => m.ActionSheetController),
  toasts: () => import('@ionic/angular/toast-controller').then((m) => m.ToastController),
};

/** Loads the overlays once the first page is shown: the alert about a lost connection couldn't be loaded then. */
export function preloadOverlays(): void {
  Promise.all(Object.values(OVERLAYS).map((load) => load())).catch(() => undefined);
}

const OVER_PAGE = 'ion-loading, ion-modal, ion-alert, ion-action-sheet, ion-popover, ion-picker-legacy';

/** Everything that lies over the page, the topmost last. Toasts get in nobody's way, and count only when asked for. */
export function openOverlays(kinds = OVER_PAGE): HTMLIonModalElement[] {
  return [...document.querySelectorAll<HTMLIonModalElement & { presented?: boolean }>(kinds)].filter(({ presented }) => presented);
}

/** The framework's controller for one kind of overlay; its code comes on first use. */
export function injectOverlay<Controller extends { create(options: never): Promise<unknown> }>(
  load: () => Promise<Type<Controller>>,
): Pick<Controller, 'create'> {
  const injector = inject(EnvironmentInjector);
  const create = async (options: never) => {
    const controller = await load();
    return runInInjectionContext(injector, () => new controller()).create(options);
  };
  const isInTheWay = (load as unknown) !== OVERLAYS.toasts;
  return { create: (options: never) => (isInTheWay ? shieldUntil(create(options)) : create(options)) } as Pick<Controller, 'create'>;
}

/** Blocks taps until the overlay has come: a second one would do the same thing again. */
function shieldUntil<T>(coming: Promise<T>): Promise<T> {
  const shield = document.body.appendChild(document.createElement('div'));
  shield.className = 'tap-shield';
  return coming.finally(() => shield.remove());
}

/** The page that stands on top now; it tells by `ionViewWillLeave` that it is left. */
export const topPage = (): Element => [...document.querySelectorAll('.ion-page:not(.ion-page-hidden)')].at(-1) ?? document.body;
