import type { RecordOf } from '@core/store/record-types';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';

/** Names the truckers who have accepted these shifts: "Already accepted: 2 shifts (Acme Hauling)." */
export function acceptanceNote(shifts: readonly RecordOf<'job-schedule-shift'>[]): string {
  const accepted = shifts.filter((shift) => shift.acceptedTruckerId);
  const names = uniq(compact(accepted.map((shift) => shift.acceptedTrucker?.companyName)));
  if (accepted.length === 0) return '';

  return `Already accepted: ${countOf(accepted.length, 'shift')}${names.length > 0 ? ` (${names.join(', ')})` : ''}.`;
}
