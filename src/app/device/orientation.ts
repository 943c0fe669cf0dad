import { native } from './native';

/** Keeps the screen of a phone as it is being held. A browser turns all the same. */
export async function holdOrientation(): Promise<void> {
  const screen = native('ScreenOrientation');
  const now = (await screen?.['orientation']()) as { type: string } | undefined;
  await screen?.['lock']({ orientation: now?.type });
}

export async function releaseOrientation(): Promise<void> {
  await native('ScreenOrientation')?.['unlock']();
}
