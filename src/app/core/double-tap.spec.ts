import { expect, it } from 'vitest';
import { ignoreSecondTaps } from './double-tap';

it('the second half of a double tap doesn’t reach the page that the first half brought to light', () => {
  document.body.innerHTML = '<div class="ion-page"><button></button></div><div class="ion-page"><button></button></div>';
  const [select, create] = document.querySelectorAll('button');
  let created = 0;
  create!.addEventListener('click', () => created++);
  ignoreSecondTaps();
  const tap = (button: Element, pointerType: string, detail: number) => {
    button.dispatchEvent(new PointerEvent('pointerdown', { pointerType, bubbles: true }));
    button.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }));
  };

  for (const [pointerType, detail, count] of [
    ['mouse', 2, 0],
    ['touch', 1, 0],
    ['mouse', 1, 1],
  ] as const) {
    tap(select!, pointerType, 1);
    tap(create!, pointerType, detail);
    expect(created, `${pointerType} ${detail}`).toBe(count);
  }
});
