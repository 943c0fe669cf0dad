/** Milliseconds and pixels between taps that belong together. */
const PAUSE = 500;
/** A shorter pause for going back: people who go back several pages tap quickly, and mean each tap. */
const PAUSE_GOING_BACK = 250;
const WAY = 40;
const PLACES = '.ion-page, ion-modal, ion-popover, ion-alert, ion-action-sheet';

/**
 * Ignores further quick taps on the same spot. When the first one closes a page, the others would hit the button that
 * comes to light below: "Criar" below "Selecionar".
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
