import { crawlHints } from '@demo/engine/crawl-hints';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { seed } from '@demo/engine/seed';
import { managesAny } from '../time-cards/reviewers';
import { ratesSeed } from './rates.seed';
export const costIndexes = resource('cost-indexes', {
  required: ['name'],
  filters: {
    'is-valid-for-broker': (index, { names }) => !index.one('broker') || names(index.one('broker')),
  },
  dependents: ['entries'],
  onDelete(index) {
    if (index.many('rate-adjustments').length > 0)
      throw invalid('Rates follow this cost index, so it cannot be deleted.');
  },
});

export const costIndexEntries = resource('cost-index-entries', {
  required: ['cost-index', 'value', 'start-on', 'end-on'],
  meta: { current_user_can_destroy: (entry, { user }) => managesAny(user, entry.many('cost-index.broker')) },
  validate(entry) {
    if (!Number.isFinite(Number(entry.text('value')))) throw invalid({ value: 'is not a number' });
  },
});

const MONTHLY_BINDER_PRICES = ['548', '561', '555'];

/** An index that belongs to no branch. */
export const globalCostIndexSeed = seed('global-cost-index', [ratesSeed], ({ db, calendar }) => {
  const index = db.add('cost-indexes', {
    name: 'Asphalt Binder',
    description: 'Price per ton of PG 64-22',
    url: 'https://example.com/binder-index',
  });

  for (const [month, value] of MONTHLY_BINDER_PRICES.entries()) {
    const firstDay = month * 30 - 45;

    db.add('cost-index-entries', {
      'cost-index': index,
      value,
      'start-on': calendar.day(firstDay),
      'end-on': calendar.day(firstDay + 29),
    });
  }
});

export const costIndexHints = crawlHints({
  routes: {
    'admin.cost-indexes.show': {
      params: (db) => ({ cost_index_id: db.all('cost-indexes').find((index) => !index.one('broker')) }),
    },
  },
});
