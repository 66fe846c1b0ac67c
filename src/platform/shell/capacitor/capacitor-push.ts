import { PushNotifications, type PushNotificationSchema } from '@capacitor/push-notifications';
import { isJsonObject } from '@lib/values/objects';
import type { PhoneShell, PushMessage } from '../phone-shell';
import { subscribe } from './subscribe';

export function capacitorPush(): PhoneShell['push'] {
  return {
    async register() {
      const { receive } = await PushNotifications.requestPermissions();
      return receive === 'granted' ? registrationToken() : null;
    },

    async unregister() {
      await PushNotifications.unregister();
      // Removes the last user's messages from the lock screen. An iPhone that was never registered
      // refuses this, which does no harm.
      await PushNotifications.removeAllDeliveredNotifications().catch(() => {});
    },

    onMessage: (listener) =>
      subscribe(
        PushNotifications.addListener('pushNotificationReceived', (received) =>
          listener(messageOf(received, false)),
        ),
        PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
          listener(messageOf(notification, true)),
        ),
      ),
  };
}

function registrationToken(): Promise<string> {
  let unsubscribe = () => {};

  return new Promise<string>((resolve, reject) => {
    unsubscribe = subscribe(
      PushNotifications.addListener('registration', ({ value }) => resolve(value)),
      PushNotifications.addListener('registrationError', ({ error }) => reject(new Error(error))),
    );
    PushNotifications.register().catch(reject);
  }).finally(() => unsubscribe());
}

function messageOf({ title, body, data }: PushNotificationSchema, wasTapped: boolean): PushMessage {
  return { title, body, data: isJsonObject(data) ? data : {}, wasTapped };
}
