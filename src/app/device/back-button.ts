import { native } from './native';

/** Calls `onBack` at each press of the phone's back button, or of Escape in a browser, whose own Back is `Address`' matter. */
export function listenToBackButton(onBack: () => void): void {
  const app = native('App');
  if (app) {
    void app['addListener']('backButton', onBack);
    return;
  }
  addEventListener(
    'keydown',
    (event) => {
      if (event.key === 'Escape') {
        event.preventDefault();
        event.stopImmediatePropagation();
        onBack();
      }
    },
    { capture: true },
  );
}

/** A page cannot end its browser: it makes room for a last screen instead. */
export function exitApp(): void {
  const app = native('App');
  if (app) {
    void app['exitApp']();
    return;
  }
  const end = document.createElement('main');
  end.className = 'app-ended';
  const text = document.createElement('p');
  text.textContent = 'Você saiu do aplicativo.';
  const again = document.createElement('button');
  again.textContent = 'Abrir novamente';
  again.onclick = () => location.reload();
  end.append(text, again);
  document.body.replaceChildren(end);
}
