/** Milliseconds, and pixels, between the halves of a double tap. */
const PAUSE = 350;
const WAY = 40;
const PLACES = '.ion-page, ion-modal, ion-popover, ion-alert, ion-action-sheet';

/**
 * A double tap counts once. Where its first half closes a page, the button that comes to light under the finger would
 * get the second half: "Criar" below "Selecionar".
 */
export function ignoreSecondTaps(): void {
  let first: { time: number; x: number; y: number; place: Element | null } | undefined;
  let isFinger = false;
  addEventListener('pointerdown', ({ pointerType }) => (isFinger = pointerType === 'touch'), { capture: true });
  const check = (click: MouseEvent) => {
    const { timeStamp: time, clientX: x, clientY: y } = click;
    const place = (click.target as Element).closest(PLACES);
    const isSecond = isFinger
      ? first && time - first.time < PAUSE && Math.hypot(x - first.x, y - first.y) < WAY
      : // The system counts those of a mouse.
        click.detail > 1;
    if (first && isSecond && place !== first.place) {
      click.preventDefault();
      click.stopImmediatePropagation();
      first = undefined;
    } else {
      first = { time, x, y, place };
    }
  };
  addEventListener('click', check, { capture: true });
}
