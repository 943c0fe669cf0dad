/*
 * Taps on two pages in turn and counts the clicks that get through to the second one's button.
 */
import { expect, it } from 'vitest';
import { ignoreSecondTaps } from './double-tap';

it('quick taps on one spot don’t reach the page that the first of them brought to light', () => {
  document.body.innerHTML = '<div class="ion-page"><button></button></div><div class="ion-page"><button></button></div>';
  const [select, create] = document.querySelectorAll('button');
  let created = 0;
  create!.addEventListener('click', () => created++);
  ignoreSecondTaps();
  // These clicks all lie at 0,0, so for a finger only time and page matter, while a mouse goes by
  // `detail`.
  const tap = (button: Element, pointerType: string, detail: number) => {
    button.dispatchEvent(new PointerEvent('pointerdown', { pointerType, bubbles: true }));
    button.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }));
  };

  // `created` is never reset, so each count is the total so far.
  for (const [pointerType, details, count] of [
    ['mouse', [2, 3], 0],
    ['touch', [1, 1], 0],
    ['mouse', [1], 1],
  ] as const) {
    tap(select!, pointerType, 1);
    details.forEach((detail) => tap(create!, pointerType, detail));
    expect(created, `${pointerType} ${details}`).toBe(count);
  }
});
