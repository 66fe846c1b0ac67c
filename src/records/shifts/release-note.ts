import type { RecordOf } from '@core/store/record-types';
import { countOf } from '@lib/text/pluralize';

/**
 * Counts the releases that the drivers of these shifts would show at another plant. Call this when the plant changes, because their
 * purchase order may only be for the former one.
 */
export function releaseNote(shifts: readonly RecordOf<'job-schedule-shift'>[]): string {
  const { length } = shifts
    .flatMap((shift) => shift.materialPurchaseOrderReleases)
    .filter(({ status }) => status !== 'redeemed');

  return length > 0
    ? `Already on these shifts: ${countOf(length, 'release')}. See whether they still suit.`
    : '';
}
