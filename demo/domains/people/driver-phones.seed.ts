import { seed } from '@demo/engine/seed';
import { driversOf } from './members';
import { peopleSeed } from './people.seed';

const PHONES = [
  { platform: 'ios', manufacturer: 'Apple', model: 'iPhone 14', osVersion: '17.5' },
  { platform: 'android', manufacturer: 'Samsung', model: 'Galaxy S22', osVersion: '14' },
  { platform: 'android', manufacturer: 'Google', model: 'Pixel 7', osVersion: '14' },
];

/** Each driver's language, and the phones of most. */
export const driverPhonesSeed = seed('driver-phones', [peopleSeed], ({ db, calendar, random }) => {
  for (const [index, user] of db.all('truckers').flatMap(driversOf).entries()) {
    db.add('user-languages', { user, language: random.pick([1, 1, 1, 2, 2, 3]), 'is-default': true });
    if (index % 7 === 6) continue;

    const phone = { 'last-device-info': random.pick(PHONES), 'last-native-app-version': '1.0.0' };
    user.set({ ...phone, 'has-device': true, 'minimum-driver-tracking-minutes': 600 });
    db.add('devices', {
      ...phone,
      user,
      identifier: `phone-${user.id}`,
      'fcm-push-token': `push-${user.id}`,
      'pushable-status': 'opted_in',
      'last-active-at': calendar.minutesAfter(-random.integer(2, 900)),
    });
  }
});
