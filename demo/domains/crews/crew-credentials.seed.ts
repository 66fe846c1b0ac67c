import { seed } from '@demo/engine/seed';
import { qualificationsSeed } from '../people/qualifications.seed';
import { laborersSeed } from './laborers.seed';

const DAYS_VALID = 730;

/** Gives most of the first customer's crew members most of the customer's courses. A few of these credentials have expired. */
export const crewCredentialsSeed = seed(
  'crew-credentials',
  [laborersSeed, qualificationsSeed],
  ({ db, calendar, random }) => {
    const organization = 'Customer|1';
    const people = db.where('laborers', { organization }).flatMap((laborer) => laborer.many('user'));

    for (const user of people.filter((person) => person.many('user-credentials').length === 0)) {
      for (const classification of db.where('user-credential-classifications', { organization })) {
        if (random.chance(0.35)) continue;

        const age = random.integer(30, DAYS_VALID + 90);
        db.add('user-credentials', {
          user,
          'user-credential-classification': classification,
          'issued-on': calendar.day(-age),
          'expires-on': calendar.day(DAYS_VALID - age),
        });
      }
    }
  },
);
