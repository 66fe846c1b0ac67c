import { dateTime, day, json, list } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving it has the server measure the shifts of a period, with a row for each group. */
export class ShiftSummary extends record(
  'shift-summary',
  {
    startOn: day,
    endOn: day,
    startAtMax: dateTime,
    /** Such as "trucker", "driver", "date" or "job_number". */
    groupBy: list<string>(),
    /** By snake_case key: `broker`, `business_unit`. */
    filters: json<Record<string, unknown>>(),
    /** The grouping keys, "KEY_name" for those that have a name, then the measures. */
    headers: list<string>({ readOnly: true }),
    values: list<readonly (string | number | boolean | null)[]>({ readOnly: true }),
  },
  { isInquiry: true },
) {}
