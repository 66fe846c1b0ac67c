import type { Rows } from '@demo/database/row';
import { crawlHints } from '@demo/engine/crawl-hints';
import { seed } from '@demo/engine/seed';
import { membersOf } from '../people/members';
import { peopleSeed } from '../people/people.seed';
import { createdBy } from '../plans/versions';
import { NO_FLAGS } from './rates';
import { ratesSeed } from './rates.seed';

const firstTruckersAgreement = (db: Rows) => db.where('rate-agreements', { seller: 'Trucker|1' })[0];

/** A dearer rate for night work, which no seeded shift meets. */
export const scopedRatesSeed = seed('scoped-rates', [ratesSeed], ({ db, calendar }) => {
  db.add('rates', {
    name: 'Night paving',
    rated: firstTruckersAgreement(db),
    status: 'active',
    importance: 'high',
    'price-per-unit': 128.5,
    'service-type-unit-of-measure': db.where('service-type-unit-of-measures', {
      name: 'Transportation Hour',
    })[0],
    'shift-scope': db.add('shift-scopes', {
      organization: 'Broker|1',
      'organization-type': 'Broker',
      'tender-type': 'BrokerTender',
      'buyer-ids': [1],
      'seller-ids': [1],
      'time-zone-id': calendar.zone,
      'minute-min': 19 * 60,
      'phase-name': 'Night Closures',
      ...NO_FLAGS,
    }),
  });
});

/** The agreements were entered by their branch's staff. */
export const rateCreatorsSeed = seed('rate-creators', [scopedRatesSeed, peopleSeed], ({ db, calendar }) => {
  for (const rate of db.all('rates')) {
    const branch = rate.many('rated').flatMap((terms) => [...terms.many('buyer'), ...terms.many('seller')]);
    const [creator] = branch.filter((party) => party.is('brokers')).flatMap((party) => membersOf(party));

    rate.set({ _versions: creator ? [createdBy(creator, calendar.at(-90, '09:00'))] : [] });
  }
});

const ofFirstTrucker = (db: Rows) => {
  const agreement = firstTruckersAgreement(db);

  return {
    trucker_id: '1',
    rate_agreement_id: agreement,
    rate_id: agreement?.many('rates')[0],
    shift_set_time_card_constraint_id: agreement?.many('shift-set-time-card-constraints')[0],
  };
};

export const rateAgreementHints = crawlHints({
  types: { cohort_id: 'service-type-unit-of-measure-cohorts' },
  routes: {
    'truckers.show.rate-agreements.show': { params: ofFirstTrucker },
    'rate-agreements.show.edit.destroy': { skip: 'Every seeded agreement has rates, so none can be deleted' },
  },
});
