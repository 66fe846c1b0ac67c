import { DEMO_USERS, type DemoUser } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { demoUsersSeed } from './demo-users.seed';

// All time off lies after the last plan, so that nobody is away while they have a shift.
const TIME_OFF: [user: DemoUser, firstDay: number, lastDay: number, description: string][] = [
  ['trucker', 21, 23, 'Haulers’ convention'],
  ['driver', 18, 18, 'Medical certificate renewal'],
  ['driver', 28, 34, 'Vacation'],
];

export const timeOffSeed = seed('time-off', [demoUsersSeed], ({ db, calendar }) => {
  for (const [user, firstDay, lastDay, description] of TIME_OFF) {
    db.add('resource-unavailabilities', {
      resource: db.get('users', DEMO_USERS[user].id),
      description,
      'start-at': calendar.at(firstDay),
      'end-at': calendar.at(lastDay, '23:59'),
      'created-by': DEMO_USERS.trucker.id,
    });
  }
});
