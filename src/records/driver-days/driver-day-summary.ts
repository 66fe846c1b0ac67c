import { cached } from '@core/reactive/cached';
import { json, list } from '@core/store/fields';
import { record } from '@data/records/record';
import { keyedRows } from '@lib/lists/keyed-rows';

/** Saving one asks the server for a table of driver days. */
export class DriverDaySummary extends record('driver-day-summary', {
  groupBy: json<readonly string[]>(),
  filters: json<Record<string, unknown>>(),

  headers: list<string>({ readOnly: true }),
  values: list<readonly unknown[]>({ readOnly: true }),
}) {
  @cached get rows(): Record<string, unknown>[] {
    return keyedRows(this.headers, this.values);
  }
}
