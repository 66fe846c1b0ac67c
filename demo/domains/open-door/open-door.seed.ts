import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { membershipsOf } from '../people/members';
import { peopleSeed } from '../people/people.seed';

const ISSUES = [
  ['brokers', 'operations', 'investigating', 'Weekend dispatch keeps falling on the same two people.'],
  ['customers', 'customer', 'reported', 'The night crew has had no shade or water trailer for two weeks.'],
  [
    'truckers',
    'driver',
    'reported',
    'The yard lights by the wash rack are out, and we back in there before dawn.',
  ],
] as const;

export const openDoorSeed = seed('open-door', [peopleSeed], ({ db, calendar }) => {
  for (const [index, [type, reporter, status, description]] of ISSUES.entries()) {
    const organization = db.get(type, 1);
    const membership = membershipsOf(organization).find((each) => each.text('kind') === 'manager');

    db.add('open-door-team-memberships', { organization, membership });
    db.add('open-door-issues', {
      organization,
      status,
      description,
      'reported-by': DEMO_USERS[reporter].id,
      'created-at': calendar.at(index - 4, '09:30'),
    });
  }
});
