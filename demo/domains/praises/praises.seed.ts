import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { demoDriversWorkSeed } from '../driver-days/demo-drivers-work.seed';
import { membersOf } from '../people/members';
import { peopleSeed } from '../people/people.seed';
import { placeValue } from './praises';

const REACTIONS = ['+1', 'clap', 'tada', 'heart', 'muscle'];

const VALUES: [organization: string, name: string, description: string, praise: string][] = [
  [
    'brokers',
    'Everyone goes home',
    'No load is worth an injury.',
    'Held the first round until the flaggers were in place.',
  ],
  [
    'brokers',
    'Own the outcome',
    'See a problem through, whoever caused it.',
    'Rebuilt tomorrow’s lineup at nine at night when the plant went down.',
  ],
  [
    'customers',
    'Build it once',
    'Do the work so that nobody has to come back.',
    'Caught a cold load before it reached the hopper.',
  ],
];

export const praisesSeed = seed('praises', [peopleSeed, demoDriversWorkSeed], ({ db, calendar }) => {
  const reactions = REACTIONS.map((label) => db.add('reaction-classifications', { label }));

  for (const [index, [type, name, description, text]] of VALUES.entries()) {
    const organization = db.get(type, 1);
    const members = membersOf(organization);
    const value = db.add('culture-values', { organization, name, description });
    placeValue(value);

    const praise = db.add('public-praises', {
      organization,
      description: text,
      'given-by': members[0],
      recipients: [members.at(-1 - (index % 2))],
      'culture-values': [value],
      'created-at': calendar.at((index - VALUES.length) * 3, '16:10'),
    });
    db.add('public-praise-reactions', {
      'public-praise': praise,
      'created-by': members[0],
      'reaction-classification': reactions[index],
    });
  }

  const trucker = db.get('truckers', 1);
  db.add('public-praises', {
    organization: trucker,
    description: 'Not one late first load this whole season.',
    'given-by': DEMO_USERS.trucker.id,
    recipients: [DEMO_USERS.driver.id],
    'culture-values': db.where('culture-values', { organization: trucker }).slice(0, 1),
    'created-at': calendar.at(-1, '15:40'),
  });
});
