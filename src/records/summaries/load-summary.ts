import type { WritableValues } from '@core/reactive/assign';
import type { App } from '@core/services/app';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { ComputedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { Masking } from '@data/masking/masking';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { lookUp } from '@lib/values/objects';
import type { Cell } from '../report-cards/subjects';
import { SummaryTable } from './summary-table';

type SummaryType =
  | 'shift-summary'
  | 'job-production-plan-summary'
  | 'material-transaction-summary'
  | 'cycle-summary'
  | 'driver-day-summary';

/** The values of the summary's record, such as `{ startOn, endOn, groupBy, filters }`. */
type SummaryRequest<Type extends SummaryType> = WritableValues<RecordOf<Type>>;

/**
 * While private information is hidden, these columns show invented names of this kind. A column that ends in "_names" has several
 * names, separated by commas.
 */
const MASKED_COLUMNS = {
  business_unit_name: 'company-name',
  destination_name: 'job-name',
  developer_name: 'company-name',
  job_production_plan_name: 'job-name',
  job_site_name: 'job-name',
  material_site_name: 'job-name',
  material_supplier_name: 'company-name',
  material_type_fully_qualified_name_base: 'base-material-name',
  material_type_name: 'material-type',
  material_type_ultimate_parent_qualified_names: 'base-material-name',
  origin_name: 'job-name',
  plan_name: 'job-name',
  project_name: 'job-name',
};

/** Asks the server for a summary, and returns its table. It fails like any other request. */
export function* loadSummary<Type extends SummaryType>(
  { app }: { app: App },
  type: Type,
  request: SummaryRequest<Type>,
): Flow<SummaryTable> {
  const summary: RecordOf<SummaryType> = yield* saveValues(app.use(Store).create(type), request);
  const { headers, groupBy } = summary;
  const masking = app.use(Masking);

  // Hides the names in a row, but not the ids and figures.
  function shown(cell: unknown, index: number): Cell {
    const column = headers[index] ?? '';
    const kind = lookUp(MASKED_COLUMNS, column);
    if (typeof cell !== 'string' || !masking.isOn) return cell as Cell;
    if (!kind) return column.endsWith('_name') ? masking.shown(column, cell) : cell;

    const names = column.endsWith('_names') ? cell.split(',') : [cell];
    return names.map((name) => masking.mock(kind, name)).join(',');
  }

  const table = new SummaryTable({
    headers,
    levels: groupBy ?? [],
    values: summary.values.map((cells) => cells.map(shown)),
    hasTotal: type === 'shift-summary',
  });

  // Removes the record, because nobody reads it again. Otherwise, a page that is open all day would collect thousands of them.
  summary.unloadRecord();
  return table;
}

/**
 * Returns a summary for an `observer`. It loads when the component shows, and again when the request changes. Until the new
 * figures arrive, the old ones stay. Use `pause` if the request changes while the user types.
 */
export function useSummary<Type extends SummaryType>(
  type: Type,
  request: SummaryRequest<Type>,
  pause = 0,
): ComputedTask<SummaryTable> {
  const store = useService(Store);

  return useComputedTask([type, request], function* () {
    if (pause > 0) yield* sleep(pause);
    return yield* loadSummary(store, type, request);
  });
}
