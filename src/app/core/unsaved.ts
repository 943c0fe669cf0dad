/** Whether somebody has written something in an open page that isn't sent yet; searches don't count. */
export function hasUnsavedText(): boolean {
  const messages = document.querySelectorAll<HTMLIonTextareaElement>('app-composer ion-textarea');
  return !!document.querySelector('form.ng-dirty, form .ng-dirty') || [...messages].some(({ value }) => value?.trim());
}
