import type { RecordName } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import { planLink } from '@features/plans/navigation/plan-link';
import { formatJobName } from '@lib/labels/job-labels';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import { camelize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { formatStartTime } from '@records/plans/plan-start';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

interface Props {
  /** The type of the record: "cost-code", "project", "job-site". The server must have a filter for plans by this type. */
  modelName: RecordName;
  id: string;
  filters?: Readonly<Record<string, unknown>>;
  title?: string;
}

/** Lists the plans of one record, the latest day first. Plans of one day are sorted by start time. */
export const AssociatedPlans = observer(function AssociatedPlans({
  modelName,
  id,
  filters,
  title = 'Plans',
}: Props) {
  const formatWhen = useFormatWhen();
  const plans = useQueryAll('daily-cost-summary-only.job-production-plan', {
    filter: { ...filters, [camelize(modelName)]: id },
    sort: '-startOn',
    include: 'customer',
  }).current;

  return (
    <Card title={title}>
      <LoadedList
        aria-label="Plans"
        from={plans}
        items={sortByDescending(sortBy(plans.value, 'startTime'), 'startOn')}
        empty={{ title: 'No plans yet' }}
      >
        {(plan) => (
          <ListItem
            link={planLink(plan)}
            title={formatJobName(plan)}
            aside={
              <>
                <StatusBadge status={plan.status} />
                {joinPresent([formatWhen(plan.startOn), formatStartTime(plan)], ' · ') || 'No day'}
              </>
            }
          />
        )}
      </LoadedList>
    </Card>
  );
});
