/** Whether an open page holds text that isn't sent yet. Searches don't count. */
export function hasUnsavedText(): boolean {
  const messages = document.querySelectorAll<HTMLIonTextareaElement>('app-composer ion-textarea');
  return !!document.querySelector('form.ng-dirty, form .ng-dirty') || [...messages].some(({ value }) => value?.trim());
}
