import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

const FORECAST_TAKES_MS = 2000;

interface Component {
  material_type_id: string;
  quantity: number;
}

/** The part of a planned material that is the given type: all of it, or its share of the mix. */
function shareOf(type: Row | undefined, planned: Row | undefined): number {
  if (type === planned) return 1;

  const mix = (planned?.many('material-mix-designs')[0]?.get('mix') ?? []) as Component[];
  const total = mix.reduce((sum, { quantity }) => sum + quantity, 0);

  return (mix.find((each) => String(each.material_type_id) === type?.id)?.quantity ?? 0) / (total || 1);
}

/** Says which plan a movement of stock is for. */
export const sourceOf = (plan: Row | undefined) => ({
  source_kind: 'planned',
  source_type: 'JobProductionPlan',
  source_id: Number(plan?.id),
});

/** Returns the movements with which the coming plans change a stock. */
function plannedMovements(change: Row) {
  const [from, until] = [change.db.calendar.minutesAfter(0), change.text('estimate-at')].map((time) =>
    Date.parse(time),
  );

  return change.db
    .where('job-production-plan-material-types', { 'material-site': change.one('material-site') })
    .flatMap((material) => {
      const plan = material.one('job-production-plan');
      const startAt = plan?.text('start-at') ?? '';
      const tons =
        material.number('quantity') * shareOf(change.one('material-type'), material.one('material-type'));
      const isComing = Date.parse(startAt) >= (from ?? 0) && Date.parse(startAt) <= (until ?? 0);
      if (!isComing || !tons) return [];

      return [{ amount_tons: (-tons).toFixed(2), transaction_at: startAt, details: [sourceOf(plan)] }];
    })
    .toSorted((a, b) => Date.parse(a.transaction_at) - Date.parse(b.transaction_at));
}

export const inventoryEstimates = resource('inventory-estimates', {
  required: ['material-site', 'material-type'],
  onCreate(estimate, { user }) {
    const supplier = estimate.one('material-site.material-supplier');
    estimate.set({ 'material-supplier': supplier, broker: supplier?.one('broker'), 'created-by': user });
  },
});

/** A forecast is worked out a moment after it is asked for, from the last estimate and the coming plans. */
export const inventoryChanges = resource('inventory-changes', {
  required: ['material-site', 'material-type', 'estimate-at'],
  filters: { 'material-supplier': 'material-site.material-supplier' },
  onCreate(change, { later }) {
    later(FORECAST_TAKES_MS, () => {
      const estimate = change.db
        .where('inventory-estimates', {
          'material-site': change.one('material-site'),
          'material-type': change.one('material-type'),
        })
        .toSorted((a, b) => Date.parse(b.text('estimated-at')) - Date.parse(a.text('estimated-at')))[0];
      const details = plannedMovements(change);
      const startingTons = estimate?.number('amount-tons') ?? 0;

      change.set({
        details,
        'most-recent-inventory-estimate': estimate,
        'forecast-start-at': estimate?.text('estimated-at'),
        'calculated-at': change.db.calendar.minutesAfter(0),
        'starting-amount-tons': startingTons,
        'ending-amount-tons': details.reduce((sum, each) => sum + Number(each.amount_tons), startingTons),
      });
    });
  },
});
