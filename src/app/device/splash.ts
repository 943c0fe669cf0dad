import { native } from './native';

/** Removes the screen that is shown while the app starts. */
export function hideSplash(): void {
  void native('SplashScreen')?.['hide']();
  const splash = document.getElementById('splash');
  if (splash) {
    splash.style.opacity = '0';
    splash.style.pointerEvents = 'none';
    setTimeout(() => splash.remove(), 200);
  }
}
