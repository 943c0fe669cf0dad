import { API_V1_URL, OutsideServices } from '../../settings';
import { native } from './native';
import { LONG_ABSENCE, openStream } from './push-stream';

export interface PushNotification {
  /** The title. A push without one is for the app alone, and isn't shown. */
  title?: string;
  body?: string;
  /** The record behind the texts. */
  additionalData?: Record<string, unknown>;
}

/** Takes the tags that say whose phone this is. */
interface PushPlugin {
  addTags(options: { tags: Record<string, string> }): unknown;
  removeTags(options: { keys: string[] }): unknown;
}

interface PushHandlers {
  /** The credentials of the person who is signed in. */
  authorization: () => string;
  onReceived: (notification: PushNotification) => void;
  onOpened: (notification: PushNotification) => void;
  /** Pushes arrive again after a time without any. `wasLong` tells whether it was long. */
  onResumed: (wasLong: boolean) => void;
  /** The person's sign-in has ended elsewhere. */
  onRefused: () => void;
  /** Whether a tap leads anywhere. Only then the banner offers "Ver". */
  canOpen?: (notification: PushNotification) => boolean;
  /** Whether the screen shows already what the push is about. Then there is no banner. */
  isOnScreen?: (notification: PushNotification) => boolean;
  /** The name of the place where it happened, unless that is clear. */
  placeOf?: (notification: PushNotification) => string | undefined;
}

interface ShellNotification extends PushNotification {
  notificationId: string;
}

let handlers: PushHandlers | undefined;
let stopStream: (() => void) | undefined;

export function initialisePush(pushHandlers: PushHandlers): void {
  handlers = pushHandlers;
  const plugin = oneSignal();
  if (plugin) {
    void plugin['addListener']('notificationForegroundWillDisplay', (notification: ShellNotification) => {
      pushHandlers.onReceived(notification);
      const { notificationId, title } = notification;
      // The phone's system waits to hear whether to show the notification.
      if (title && !pushHandlers.isOnScreen?.(notification)) {
        void plugin['proceedWithWillDisplay']({ notificationId });
      } else {
        void plugin['preventDefault']({ notificationId, discard: true });
      }
    });
    void plugin['addListener']('notificationClick', (tap: { notification: PushNotification }) => pushHandlers.onOpened(tap.notification));
    // In the background the phone's system takes them.
    let left = Date.now();
    document.addEventListener('visibilitychange', () => {
      if (document.hidden) {
        left = Date.now();
      } else {
        pushHandlers.onResumed(Date.now() - left > LONG_ABSENCE);
      }
    });
    void plugin['initialize']({ appId: OutsideServices.pushApplicationId }).then(() => plugin['requestPermission']({}));
  }
}

/**
 * This device gets the notifications of the person whom its tags name. Without OneSignal's plugin they come from the
 * REST service itself, for as long as the app is open.
 */
export function pushPlugin(): PushPlugin {
  return (oneSignal() as PushPlugin | undefined) ?? { addTags: listen, removeTags: () => stopStream?.() };
}

function listen(): void {
  stopStream?.();
  const onEvent = (data: string) => {
    const notification = JSON.parse(data) as PushNotification;
    handlers?.onReceived(notification);
    if (notification.title && !handlers?.isOnScreen?.(notification)) {
      void showBanner(notification);
    }
  };
  stopStream = openStream(new URL('/push/stream', API_V1_URL), () => handlers?.authorization() ?? '', {
    onEvent,
    onReopened: (wasLong) => handlers?.onResumed(wasLong),
    onRefused: () => handlers?.onRefused(),
  });
}

/** The plugin of OneSignal, which phones have where the app is registered there (`scripts/phone.mjs`). */
function oneSignal() {
  return native('OneSignalCapacitor');
}

/** Shows a notification in the app, where a phone's system would do so. */
async function showBanner(notification: PushNotification): Promise<void> {
  const canOpen = handlers?.canOpen?.(notification) ?? true;
  const { ToastController } = await import('@ionic/angular/toast-controller');
  const toast = await new ToastController().create({
    header: [notification.title, handlers?.placeOf?.(notification)].filter(Boolean).join(' - '),
    message: notification.body,
    color: 'light',
    cssClass: 'banner',
    position: 'top',
    duration: 4000,
    buttons: canOpen ? [{ text: 'Ver', role: 'open' }] : [],
  });
  toast.addEventListener('click', () => void toast.dismiss(undefined, canOpen ? 'open' : 'cancel'));
  await toast.present();
  if ((await toast.onDidDismiss()).role === 'open') {
    handlers?.onOpened(notification);
  }
}
