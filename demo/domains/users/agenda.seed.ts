import { DEMO_USERS, type DemoUser } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { peopleSeed } from '../people/people.seed';

const MEETINGS: [subject: string, day: number, from: string, to: string, attendees: DemoUser[]][] = [
  ['Weekly dispatch review', 2, '14:00', '15:00', ['planner', 'operations', 'customer']],
  ['Haulers’ safety briefing', 5, '06:00', '06:30', ['planner', 'trucker', 'driver']],
  ['Ridge Road progress meeting', 9, '10:00', '11:00', ['planner', 'customer', 'developer', 'supplier']],
];

const ACTION_ITEMS: [title: string, dueInDays: number, responsible: DemoUser][] = [
  ['Confirm next month’s truck counts', 4, 'planner'],
  ['Send the signed hauling agreement', 7, 'trucker'],
  ['Order the lane closure signs', 3, 'customer'],
];

const PRAISE: [from: DemoUser, to: DemoUser, text: string][] = [
  [
    'planner',
    'driver',
    'Spotted a soft shoulder at the dump point and called it in before anyone got stuck.',
  ],
  ['customer', 'planner', 'Found us three more trucks at an hour’s notice. The paver never stopped.'],
];

/** Adds the meetings and other entries of the demo users' calendars and profiles. Their plans and shifts come from other seeds. */
export const agendaSeed = seed('agenda', [peopleSeed], ({ db, calendar }) => {
  const branch = db.get('brokers', 1);
  const person = (user: DemoUser) => db.get('users', DEMO_USERS[user].id);

  for (const [subject, day, from, to, attendees] of MEETINGS) {
    const meeting = db.add('meetings', {
      subject,
      organization: branch,
      organizer: person('planner'),
      'start-at': calendar.at(day, from),
      'end-at': calendar.at(day, to),
      'time-zone-id': 'America/Chicago',
    });
    for (const user of attendees) db.add('meeting-attendees', { meeting, user: person(user) });
  }

  for (const [title, dueInDays, responsible] of ACTION_ITEMS) {
    const user = person(responsible);
    const item = db.add('action-items', {
      title,
      'due-on': calendar.day(dueInDays),
      'responsible-organization': branch,
      'responsible-person': user,
    });
    db.add('action-item-team-members', { 'action-item': item, user, 'is-responsible-person': true });
  }

  for (const [from, to, description] of PRAISE) {
    db.add('public-praises', { description, 'given-by': person(from), recipients: [person(to)] });
  }
});
