import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { planLink } from '@features/plans/navigation/plan-link';
import { NightJobs } from '@features/plans/summary/night-jobs';
import { SUMMARY_PLAN, SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import { formatJobName } from '@lib/labels/job-labels';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { formatStartTime } from '@records/plans/plan-start';
import { isOpenAndOnHold } from '@records/plans/status/setback-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import type { OpenDayRange } from '@ui/dates/day-range';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

interface Props {
  customerId: string;
  /** The chosen days. While neither end is set, today is shown. */
  range: OpenDayRange;
  onRangeChange: (range: OpenDayRange) => void;
}

/** Lists a customer's plans on the chosen days, with the trucks that they still lack. */
export const CustomerPlans = observer(function CustomerPlans({ customerId, range, onRangeChange }: Props) {
  const formatWhen = useFormatWhen();
  const today = useService(NavHierarchy).today;

  const isOpen = !range.startOn && !range.endOn;
  const [startOn, endOn] = isOpen ? [today, today] : [range.startOn, range.endOn];

  const plans = useQueryAll(SUMMARY_PLAN, {
    ...SUMMARY_QUERY,
    filter: {
      customer: customerId,
      'start-on-min': startOn,
      'start-on-max': endOn,
      'is-template': false,
    },
    sort: '-start-on',
  });
  useRefreshWhileShown(plans, { every: 5 * 60_000 });

  return (
    <>
      {isOpen && (
        <NightJobs
          planFilter={{ customer: customerId }}
          day={today}
          onShow={(day) => onRangeChange({ startOn: day, endOn: day })}
        />
      )}
      <Card
        title="Plans"
        actions={
          <DateRangeFilter
            label="Days"
            isLabelHidden
            size="sm"
            blankLabel="Today"
            value={range}
            onChange={onRangeChange}
            onClear={() => onRangeChange({ startOn: '', endOn: '' })}
          />
        }
      >
        <LoadedList
          aria-label="Plans"
          from={plans}
          items={sortByDescending(sortBy(plans.value, 'startTime'), 'startOn')}
          empty={{ title: isOpen ? 'No plans today' : 'No plans on these days' }}
        >
          {(plan) => (
            <ListItem
              link={planLink(plan)}
              title={formatJobName(plan)}
              subtitle={joinPresent(
                [startOn !== endOn && formatWhen(plan.startOn), formatStartTime(plan) || 'No time set'],
                ' · ',
              )}
              aside={
                <>
                  {plan.openShifts.length > 0 && (
                    <span className="text-xs font-medium text-warning-ink">
                      {plan.openShifts.length} open
                    </span>
                  )}
                  {isOpenAndOnHold(plan) && <Badge tone="red">On hold</Badge>}
                  <StatusBadge status={plan.status} />
                </>
              }
            />
          )}
        </LoadedList>
      </Card>
    </>
  );
});
