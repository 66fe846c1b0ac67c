import { DEMO_USERS, emailAddressOf } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';

export const demoUsersSeed = seed('demo-users', [], ({ db, calendar }) => {
  for (const [user, { id, name }] of Object.entries(DEMO_USERS)) {
    db.add('users', {
      id,
      name,
      'email-address': emailAddressOf(user),
      'mobile-number': `+1312555010${id}`,
      'created-at': calendar.at(-400),
      'is-admin': user === 'admin',
    });
  }
});
