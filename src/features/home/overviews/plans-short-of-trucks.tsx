import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { outsidePlanLink } from '@features/people/users/outside-plan-link';
import { SUMMARY_PLAN } from '@features/plans/summary/summary-query';
import { formatJobName } from '@lib/labels/job-labels';
import { sortBy } from '@lib/lists/sort-by';
import { formatStartTime } from '@records/plans/plan-start';
import { setbackOf } from '@records/plans/status/setback-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const SHOWN_COUNT = 5;

interface Props {
  of: { broker: string } | { customer: string };
  organizationName?: string;
}

/** Today's plans that still lack a trucker or a driver. It draws nothing on a day that is covered. */
export const PlansShortOfTrucks = observer(function PlansShortOfTrucks({ of, organizationName }: Props) {
  const [isShowingAll, setShowingAll] = useState(false);
  const queryAll = useService(QueryAll);
  const today = useService(NavHierarchy).today;

  const plans = useComputedTask({ ...of, today }, ({ today: day, ...owner }) =>
    queryAll.perform(SUMMARY_PLAN, {
      filter: { ...owner, 'start-on-min': day, 'start-on-max': day, 'is-template': false },
      include: [{ customer: ['broker'] }, { 'job-schedule-shifts': ['accepted-driver'] }],
      meta: { job_schedule_shift: 'lineup_statuses' },
    }),
  );
  // Refreshes only every five minutes, because the plans of a large company take seconds to load.
  useRefreshWhileShown(plans, { every: 5 * 60_000 });

  const short = (plans.value ?? []).filter((plan) => plan.truckGaps.length > 0);
  if (plans.value && short.length === 0) return null;

  return (
    <Card
      title="Short of Trucks Today"
      subtitle={organizationName}
      actions={
        short.length > SHOWN_COUNT &&
        !isShowingAll && (
          <Btn variant="ghost" onClick={() => setShowingAll(true)}>
            Show All {short.length}
          </Btn>
        )
      }
    >
      <LoadedList
        aria-label="Short of trucks today"
        from={plans}
        items={sortBy(short, 'startTime').slice(0, isShowingAll ? undefined : SHOWN_COUNT)}
        empty={{ title: 'Every truck is covered' }}
      >
        {(plan) => (
          <ListItem
            link={outsidePlanLink({
              id: plan.id,
              customerId: plan.customerId,
              brokerId: plan.customer?.brokerId ?? null,
            })}
            title={formatJobName(plan)}
            subtitle={
              <Facts
                of={[setbackOf(plan), formatStartTime(plan) || 'No time set', plan.customer?.companyName]}
              />
            }
            aside={<Badge tone="orange">{plan.truckGaps.join(' · ')}</Badge>}
          />
        )}
      </LoadedList>
    </Card>
  );
});
