import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import type { PlanProps } from '@features/plans/frame/plan';
import { formatNumber } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import { Clock } from '@platform/clock/clock';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';

/** Deliveries come in whole loads, so a smaller difference says nothing about the pace. */
const USUAL_LOAD_TONS = 20;

/** Compares the deliveries of a running plan with the tons that should have been placed by now. */
export const ProductionEstimate = observer(function ProductionEstimate({ plan }: PlanProps) {
  const clock = useService(Clock);
  const { isMemberOfBranch, isMemberOfCustomer } = useService(SessionUser);
  const formatDateTime = useFormatDateTime();

  const estimate = useComputedTask([plan.id, plan.endAt?.getTime(), plan.resolvedGoalQuantity], function* () {
    const asOf = clock.now();
    return { asOf, tons: yield* plan.getPlannedProductionAsOfTask.perform(asOf) };
  });
  useRefreshWhileShown(estimate);

  if (!estimate.value?.tons || !(isMemberOfBranch || isMemberOfCustomer)) return null;

  const { asOf, tons } = estimate.value;
  const lead = Math.round((plan.tons ?? 0) - tons);
  const isOnPace = Math.abs(lead) <= (plan.tonsPerCycle || USUAL_LOAD_TONS);

  return (
    <p className="mt-2 flex flex-wrap items-center justify-between gap-2 text-xs text-ink-muted">
      <span>
        {formatNumber(tons, { precision: 0 })} tons planned by{' '}
        {formatDateTime(asOf, 'LT', { timeZone: zoneOf(plan) })}
      </span>
      <Badge tone={isOnPace || lead > 0 ? 'green' : 'yellow'}>
        {isOnPace ? 'On pace' : `${countOf(Math.abs(lead), 'ton')} ${lead > 0 ? 'ahead' : 'behind'}`}
      </Badge>
    </p>
  );
});
