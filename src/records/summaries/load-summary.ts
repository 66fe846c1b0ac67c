import type { WritableValues } from '@core/reactive/assign';
import type { App } from '@core/services/app';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { ComputedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { Masking } from '@data/masking/masking';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Cell } from '../report-cards/subjects';
import { SummaryTable } from './summary-table';

type SummaryType =
  | 'shift-summary'
  | 'job-production-plan-summary'
  | 'material-transaction-summary'
  | 'cycle-summary'
  | 'driver-day-summary';

/** The attributes of the summary's record: `{ startOn, endOn, groupBy, filters }`. */
type SummaryRequest<Type extends SummaryType> = WritableValues<RecordOf<Type>>;

/** Asks the server to measure something. Fails as any load does. */
export function* loadSummary<Type extends SummaryType>(
  { app }: { app: App },
  type: Type,
  request: SummaryRequest<Type>,
): Flow<SummaryTable> {
  const summary: RecordOf<SummaryType> = yield* saveValues(app.use(Store).create(type), request);
  const { headers, groupBy } = summary;
  const masking = app.use(Masking);

  const shown = (cell: unknown, index: number) =>
    (headers[index]?.endsWith('_name') ? masking.shown(headers[index], cell) : cell) as Cell;

  const table = new SummaryTable({
    headers,
    levels: groupBy ?? [],
    values: summary.values.map((cells) => cells.map(shown)),
    hasTotal: type === 'shift-summary',
  });

  // Nothing reads the record again, and a page that refreshes all day would pile them up.
  summary.unloadRecord();
  return table;
}

/**
 * A summary for an `observer`: loaded when shown, and again whenever the request changes. The newest request wins,
 * and the earlier figures stay during a load and after a refusal.
 */
export function useSummary<Type extends SummaryType>(
  type: Type,
  request: SummaryRequest<Type>,
): ComputedTask<SummaryTable> {
  const store = useService(Store);

  return useComputedTask([type, request], () => loadSummary(store, type, request));
}
