import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { uniq } from '@lib/lists/uniq';

export type Constraint = RecordOf<'shift-set-time-card-constraint'>;

const INCLUDES = [
  'material-types',
  'trailer-classifications',
  'service-type-unit-of-measures.service-type',
  'service-type-unit-of-measures.unit-of-measure',
  'shift-scope',
];

/** Loads the daily minimums and maximums of the agreements behind some rates. Some users may not read them. */
export function* loadConstraints(app: App, rates: readonly RecordOf<'rate'>[]): Flow<Constraint[]> {
  const agreements = uniq(
    rates.flatMap(({ parentRate }) => (parentRate?.rated?.isA('rate-agreement') ? parentRate.rated.id : [])),
  );
  const constraints: Constraint[] = [];

  for (const rate_agreement of agreements) {
    const query = { filter: { rate_agreement }, include: INCLUDES };
    const load = app.use(QueryAll).perform('shift-set-time-card-constraint', query);
    constraints.push(...(yield* orIfRefused(load, [])));
  }

  return constraints.filter(({ status }) => status !== 'inactive');
}

/** Returns the first constraint for this unit. `label` is the unit's name, such as "Transportation Hour". */
export function getSimilarConstraint(
  label: string | undefined,
  constraints: readonly Constraint[],
): Constraint | undefined {
  return constraints.find(
    ({ serviceTypeUnitOfMeasures: units, serviceTypeUnitOfMeasuresConstraintType: use }) =>
      use !== 'not_applicable' && units.some(({ serverLabel }) => serverLabel === label),
  );
}
