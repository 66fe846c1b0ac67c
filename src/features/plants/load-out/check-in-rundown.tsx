import { useApp } from '@core/services/use-service';
import { mapLoadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { loadSitePlans } from '@features/plants/monitor/site-plans';
import { JobShifts } from '@features/plants/monitor/tabs/job-shifts';
import { sortByDate } from '@lib/dates/compare-dates';
import type { Day } from '@lib/dates/day';
import { formatJobName } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { setbackOf } from '@records/plans/status/setback-of';
import type { MaterialSite } from '@records/sites/material-site';
import { zoneOf } from '@records/zones/zone-of';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { Switch } from '@ui/inputs/switch';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  site: MaterialSite;
  day: Day;
}

/** Lists the day's trucks that have checked in, and those that have not. The user can group them by plan. */
export const CheckInRundown = observer(function CheckInRundown({ site, day }: Props) {
  const app = useApp();
  const [isByPlan, setIsByPlan] = useState(true);
  const plans = useComputedTask([site.id, day], () => loadSitePlans(app, site, day));
  useRefreshWhileShown(plans);

  const look = { day, timeZoneId: zoneOf(site), afterUpdate: plans.retry };

  return (
    <Card
      title="Check-Ins"
      shouldAnimate={false}
      actions={<Switch label="By Plan" value={isByPlan} onChange={setIsByPlan} />}
    >
      <LoadedItems
        from={mapLoadable(plans, (loaded) =>
          sortByDate(loaded, 'startAt').filter(
            (plan) => plan.acceptedBrokerTenderJobScheduleShifts.length > 0,
          ),
        )}
        empty={{ title: 'No trucks yet', isCompact: true }}
      >
        {(withTrucks) =>
          isByPlan ? (
            withTrucks.map((plan) => {
              const shifts = plan.acceptedBrokerTenderJobScheduleShifts;
              const checkedIn = shifts.filter((shift) => shift.readyToWork);

              return (
                <CardSection
                  key={plan.id}
                  title={formatJobName(plan)}
                  sectionName={`plan-${plan.id}`}
                  summary={joinPresent([setbackOf(plan), `${checkedIn.length} of ${shifts.length}`], ' · ')}
                >
                  <JobShifts {...{ shifts }} {...look} />
                </CardSection>
              );
            })
          ) : (
            <JobShifts
              shifts={withTrucks.flatMap((plan) => plan.acceptedBrokerTenderJobScheduleShifts)}
              {...look}
            />
          )
        }
      </LoadedItems>
    </Card>
  );
});
