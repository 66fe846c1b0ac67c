import { derived } from '@core/reactive/derived';
import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { formatNumber } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';
import { observer } from 'mobx-react-lite';
import type { TicketCounts } from './ticket-counts';

interface Props {
  counts: TicketCounts;
  workingShiftId: Maybe<string>;
  expectedLoads: Maybe<number>;
}

/** "3 of 8 loads accepted · 64 tons", or "8 loads" until the shift's tickets are loaded. */
export const LoadCount = observer(function LoadCount({ counts, workingShiftId, expectedLoads }: Props) {
  const store = useService(Store);
  const counted = workingShiftId
    ? store.peek('calculations.tender-job-schedule-shift', workingShiftId)
    : null;
  const loads = counted?.loadCountAccepted ?? 0;
  const isCounted = derived(() => counts.isCounted(workingShiftId));
  if (!loads && !expectedLoads) return null;

  return (
    <span className="text-xs whitespace-nowrap text-ink-muted tabular-nums">
      {isCounted ? outOf(loads, expectedLoads) : outOf(expectedLoads ?? loads)}{' '}
      {(expectedLoads || loads) === 1 ? 'load' : 'loads'}
      {isCounted && ' accepted'}
      {isCounted && !!counted?.tons && ` · ${outOf(counted.tons)} tons`}
    </span>
  );
});

export function outOf(actual: number, expected?: Maybe<number>): string {
  const whole = (value: number) => formatNumber(value, { precision: 0 });
  return expected ? `${whole(actual)} of ${whole(expected)}` : whole(actual);
}
