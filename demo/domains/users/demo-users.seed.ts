import { DEMO_USERS, emailAddressOf } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { STATE_ZONES } from '../locations/states';

export const demoUsersSeed = seed('demo-users', [], ({ db, calendar }) => {
  for (const [user, { id, name }] of Object.entries(DEMO_USERS)) {
    db.add('users', {
      id,
      name,
      'email-address': emailAddressOf(user),
      'mobile-number': `+1312555010${id}`,
      'created-at': calendar.at(-400),
      'is-admin': user === 'admin',
      // Everybody else reads times on the clock of their device.
      'time-zone-id': user === 'operations' ? STATE_ZONES.NY : null,
    });
  }
});
