import { resource } from '@demo/engine/resource';
import { groupToMap } from '@lib/lists/group-by';
import { roundTo } from '@lib/numbers/arithmetic';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';

interface Detail {
  cost_code_id: number;
  percentage: number | string;
}

export const costCodeCosts = resource('cost-code-trucking-cost-summaries', {
  required: ['broker', 'start-on', 'end-on'],
  onCreate(summary, { db }) {
    const isInPeriod = (day: string) => summary.text('start-on') <= day && day <= summary.text('end-on');

    const shares = db.all('time-card-cost-code-allocations').flatMap((allocation) => {
      const card = allocation.one('time-card');
      const isCounted =
        card?.one('broker') === summary.one('broker') &&
        isInPeriod(db.calendar.dayOf(card?.text('start-at') ?? ''));

      return card && isCounted
        ? (allocation.get('details') as Detail[]).map((detail) => ({ ...detail, card }))
        : [];
    });

    const codeOf = (share: Detail) =>
      db.find('cost-codes', String(share.cost_code_id))?.text('code') ?? `#${share.cost_code_id}`;
    const results = [...groupToMap(shares, codeOf)].map(([code, own]) => {
      const sumOf = (key: string) =>
        roundTo(
          sumBy(own, ({ card, percentage }) => card.number(key) * (toNumber(percentage) ?? 0)),
          2,
        );

      return {
        code,
        description: db.where('cost-codes', { code })[0]?.get('description'),
        hours: sumOf('total-hours'),
        cost: sumOf('cost-amount'),
      };
    });

    summary.set({ results });
  },
});

export const codesOfAllocations = resource('cost-code-allocations', {
  computed: {
    'cost-codes': (allocation) =>
      ((allocation.get('details') ?? []) as Detail[]).flatMap(
        (detail) => allocation.db.find('cost-codes', String(detail.cost_code_id)) ?? [],
      ),
  },
});
