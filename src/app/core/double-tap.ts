/** Milliseconds, and pixels, between two taps of a row. */
const PAUSE = 500;
/** Whoever goes back by several pages taps quickly on one spot, and means each of them. */
const PAUSE_GOING_BACK = 250;
const WAY = 40;
const PLACES = '.ion-page, ion-modal, ion-popover, ion-alert, ion-action-sheet';

/**
 * Quick taps on one spot are meant for what lay there at first. Where the first of them closes a page, the button that
 * comes to light under the finger would get the others: "Criar" below "Selecionar".
 */
export function ignoreSecondTaps(): void {
  let first: { time: number; x: number; y: number; place: Element | null } | undefined;
  let isFinger = false;
  addEventListener('pointerdown', ({ pointerType }) => (isFinger = pointerType === 'touch'), { capture: true });
  const check = (click: MouseEvent) => {
    const { timeStamp: time, clientX: x, clientY: y } = click;
    const target = click.target as Element;
    const place = target.closest(PLACES);
    const pause = target.closest('ion-back-button') ? PAUSE_GOING_BACK : PAUSE;
    const isSecond = isFinger
      ? first && time - first.time < pause && Math.hypot(x - first.x, y - first.y) < WAY
      : // The system counts those of a mouse.
        click.detail > 1;
    if (first && isSecond && place !== first.place) {
      click.preventDefault();
      click.stopImmediatePropagation();
      // The next one may still belong to the row.
      first = { ...first, time };
    } else {
      first = { time, x, y, place };
    }
  };
  addEventListener('click', check, { capture: true });
}
