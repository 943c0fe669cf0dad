import { native } from './native';

/** The phone's status bar takes the colour of the app's headers; a browser reads it from `theme-color`. */
export function styleStatusBar(background?: string): void {
  const bar = native('StatusBar');
  if (bar) {
    const color = background ?? getComputedStyle(document.documentElement).getPropertyValue('--ion-color-primary').trim();
    // Newer Android phones give the bar no colour and lay it over the page, which colours what lies below it.
    document.documentElement.style.setProperty('--app-status-bar', color);
    // An iPhone colours the bar only where the page doesn't reach under it.
    void bar['setOverlaysWebView']({ overlay: false }).catch(() => undefined);
    void bar['setBackgroundColor']({ color }).catch(() => undefined);
    void bar['setStyle']({ style: 'DARK' });
  }
}
