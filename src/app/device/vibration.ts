import { native } from './native';

/** @param pattern milliseconds, or turns of vibration and pause */
export function vibrate(pattern: number | number[]): void {
  if (navigator.vibrate) {
    navigator.vibrate(pattern);
  } else {
    // The web view of an iPhone can't; its shell knows no pauses.
    void native('Haptics')?.['vibrate']({ duration: [pattern].flat()[0] });
  }
}
