import { cached } from '@core/reactive/cached';
import { json, list } from '@core/store/fields';
import { record } from '@data/records/record';
import { keyedRows } from '@lib/lists/keyed-rows';

/**
 * Asks the server for a table when it is saved. The table has a row for each group, and there is a subtype for each kind of
 * table.
 */
export class TableSummary extends record(
  'table-summary',
  {
    groupBy: json<readonly string[]>(),
    filters: json<Record<string, unknown>>(),
    /** The columns by which to sort, such as "material_transaction_count:desc". */
    sort: json<readonly string[]>(),
    limit: json<number>(),

    headers: list<string>({ readOnly: true }),
    values: list<readonly unknown[]>({ readOnly: true }),
  },
  { abstract: true, isInquiry: true },
) {
  @cached get rows(): Record<string, unknown>[] {
    return keyedRows(this.headers, this.values);
  }
}
