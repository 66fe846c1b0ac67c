import type { Maybe } from '@lib/values/presence';

/** Whether the hours of a time sheet count in totals. Rejected hours do not, because they still have to be corrected. */
export function countsInTotals(sheet: Maybe<{ readonly status: Maybe<string> }>): boolean {
  return sheet?.status !== 'rejected';
}
