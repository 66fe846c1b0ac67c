import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';

/** Loads how cost indexes change the prices of a tender's rates. Some users may not read the indexes. */
export function* loadAdjustments(app: App, rates: readonly RecordOf<'rate'>[]): Flow {
  const load = app.use(QueryAll).byIds(
    'rate',
    rates.map(({ id }) => id),
    { include: 'adjustments.cost-index.entries' },
  );

  yield* orIfRefused(load, []);
}
