import { dateTime, day, json, list } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks the server for figures about the shifts of a period, with a row for each group. */
export class ShiftSummary extends record(
  'shift-summary',
  {
    startOn: day,
    endOn: day,
    startAtMax: dateTime,
    /** For example, "trucker", "driver", "date" or "job_number". */
    groupBy: list<string>(),
    /** The keys are in snake_case, such as `broker` or `business_unit`. */
    filters: json<Record<string, unknown>>(),
    /** The column names. First come the groups, each with "KEY_name" if it has a name, and then the figures. */
    headers: list<string>({ readOnly: true }),
    values: list<readonly (string | number | boolean | null)[]>({ readOnly: true }),
  },
  { isInquiry: true },
) {}
