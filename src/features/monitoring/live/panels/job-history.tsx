import { addDays, type Day } from '@lib/dates/day';
import { sortBy } from '@lib/lists/sort-by';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { useSummary } from '@records/summaries/load-summary';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { MonitoredPlan } from '../records/monitored-plan';
import { whole } from './quantity-text';

const DAYS_EITHER_WAY = 30;

/** Lists the other days of the same job. */
export const JobHistory = observer(function JobHistory({
  plan,
  startOn,
}: {
  plan: MonitoredPlan;
  startOn: Day;
}) {
  const formatWhen = useFormatWhen();
  const summary = useSummary('job-production-plan-summary', {
    startOn: addDays(startOn, -DAYS_EITHER_WAY),
    endOn: addDays(startOn, DAYS_EITHER_WAY),
    filters: { customer: plan.customerId, job_number: plan.jobNumber },
    groupBy: ['plan', 'date'],
  });

  return (
    <Loaded from={summary}>
      {({ rows }) => {
        const days = rows
          .map((row) => ({ planId: String(row.plan), date: String(row.date), tons: Number(row.tons_sum) }))
          .filter(({ planId, tons }) => planId !== plan.id && tons > 0);
        if (days.length === 0) return <EmptyState isCompact title="No other day of this job has tons" />;

        return (
          <List aria-label="Other days">
            {sortBy(days, 'date').map(({ planId, date, tons }) => (
              <ListItem
                key={`${planId} ${date}`}
                title={formatWhen(date)}
                aside={`${whole(tons)} tons`}
                link={{ to: '~monitor.job-production-plan-monitoring', query: { planId } }}
              />
            ))}
          </List>
        );
      }}
    </Loaded>
  );
});
