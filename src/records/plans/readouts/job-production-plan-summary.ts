import { cached } from '@core/reactive/cached';
import { day, json, list } from '@core/store/fields';
import { record } from '@data/records/record';
import { camelize } from '@lib/text/casing';

/** Save one to get a table of totals over many plans. */
export class JobProductionPlanSummary extends record(
  'job-production-plan-summary',
  {
    startOn: day,
    endOn: day,
    /** With the grouping "after", this day divides the plans into earlier and later ones. */
    afterDate: day,
    groupBy: json<readonly string[]>(),
    filters: json<Record<string, unknown>>(),

    headers: list<string>({ readOnly: true }),
    values: list<readonly unknown[]>({ readOnly: true }),
  },
  { isInquiry: true },
) {
  /** A row for each group. The keys are the column names in camel case, such as `tonsSum`. */
  @cached get rows(): Record<string, unknown>[] {
    const columns = this.headers.map((header) => camelize(header));

    return this.values.map((cells) =>
      Object.fromEntries(columns.map((column, index) => [column, cells[index]])),
    );
  }
}
