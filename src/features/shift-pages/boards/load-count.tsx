import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { formatNumber } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';
import { observer } from 'mobx-react-lite';

interface Props {
  workingShiftId: Maybe<string>;
  expectedLoads: Maybe<number>;
}

/** "3 of 8 loads · 64 tons", from the tickets that `TicketCounts` has loaded. */
export const LoadCount = observer(function LoadCount({ workingShiftId, expectedLoads }: Props) {
  const store = useService(Store);
  const counted = workingShiftId
    ? store.peek('calculations.tender-job-schedule-shift', workingShiftId)
    : null;
  const loads = counted?.loadCountAccepted ?? 0;
  if (!loads && !expectedLoads) return null;

  return (
    <span className="text-xs whitespace-nowrap text-ink-muted tabular-nums">
      {outOf(loads, expectedLoads)} {(expectedLoads || loads) === 1 ? 'load' : 'loads'}
      {!!counted?.tons && ` · ${outOf(counted.tons)} tons`}
    </span>
  );
});

export function outOf(actual: number, expected?: Maybe<number>): string {
  const whole = (value: number) => formatNumber(value, { precision: 0 });
  return expected ? `${whole(actual)} of ${whole(expected)}` : whole(actual);
}
