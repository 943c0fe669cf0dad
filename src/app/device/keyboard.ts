import { native } from './native';

/** The bar with "next" and "done" that iPhones show above the keyboard. */
export function showFormAccessoryBar(): void {
  void native('Keyboard')
    ?.['setAccessoryBarVisible']({ isVisible: true })
    .catch(() => undefined);
}

/** The keyboard goes when the field that called it loses the focus. */
export function hideKeyboard(): void {
  (document.activeElement as HTMLElement | null)?.blur();
}
