/** @param pattern milliseconds, or turns of vibration and pause */
export function vibrate(pattern: number | number[]): void {
  navigator.vibrate?.(pattern);
}
