import type { Row, Values } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { uniq } from '@lib/lists/uniq';
import { membersOf } from '../people/members';
import { livePlanOf } from '../truck-movements/live-plan';
import { livePlanSeed } from '../truck-movements/live-plan.seed';
import { agendaSeed } from '../users/agenda.seed';
import { AGENDA } from './meetings';

/** Today's meeting of a branch, a customer and a trucker, and the live plan's safety meeting. */
export const meetingsSeed = seed('meetings', [agendaSeed, livePlanSeed], ({ db, calendar }) => {
  function add(organization: Row, startAt: string, values: Values): Row {
    const members = membersOf(organization);
    const people = uniq([...members.slice(0, 2), ...members.slice(-2)]);
    const meeting = db.add('meetings', {
      organization,
      organizer: people[0],
      'start-at': startAt,
      'end-at': calendar.minutesAfter(20, startAt),
      'time-zone-id': 'America/Chicago',
      ...values,
    });

    for (const [index, user] of people.entries()) {
      db.add('meeting-attendees', { meeting, user, 'location-kind': 'on_site', 'is-present': index < 3 });
    }
    return meeting;
  }

  add(db.get('brokers', 1), calendar.at(0, '06:30'), {
    subject: 'Morning dispatch huddle',
    description: 'Open shifts, trucks that are down, and the weather for tomorrow.',
    transcript: 'Two tri-axles are in the shop until Friday. Rain is likely after 3 PM tomorrow.',
  });
  add(db.get('customers', 1), calendar.at(0, '15:00'), {
    subject: 'Next week’s paving schedule',
    description: 'Which crew goes where, and how many trucks each needs.',
  });
  add(db.get('truckers', 1), calendar.at(0, '05:45'), {
    subject: 'Tailgate talk: tarps and overhead lines',
    description: 'Lower the bed fully before pulling away from the paver.',
  });

  const plan = livePlanOf(db);

  for (const customer of plan.many('customer')) {
    const meeting = add(customer, plan.text('start-at'), {
      subject: 'Pre-shift safety meeting',
      description: AGENDA,
    });
    plan.set({ 'safety-meeting': meeting });
  }
});
