import { mapLoadable } from '@core/tasks/loadable';
import { sortByDate } from '@lib/dates/compare-dates';
import { formatJobName } from '@lib/labels/job-labels';
import { groupToMap } from '@lib/lists/group-by';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import type { SiteDay } from '../site-day';
import { JobCard } from './job-card';

interface Props {
  day: SiteDay;
  isCompact: boolean;
}

/**
 * Lists the jobs that load at the site or deliver to it, and those that are known only from tickets: they have no plan, or it has
 * moved to another site since.
 */
export const JobsTab = observer(function JobsTab({ day, isCompact }: Props) {
  const { baseMaterial, gridBy } = day.props;
  // Some plans count as the day's only once the list of jobs has loaded, because they have no single loads.
  const others = groupToMap(
    day.tickets.filter(
      ({ jobProductionPlan: plan }) => !plan || (day.jobs.value && !day.plans.includes(plan)),
    ),
    (ticket) => formatJobName(ticket.jobProductionPlan) || ticket.rawJobNumber,
  );

  const jobs = mapLoadable(day.jobs, (plans) =>
    plans.filter(({ id, jobProductionPlanMaterialTypes: materials }) => {
      const isOfBase =
        !baseMaterial || materials.some((line) => line.materialType?.baseQualifiedName === baseMaterial);

      return (
        isOfBase &&
        (gridBy === 'material-type'
          ? day.isShowingAllCharts || materials.some((line) => day.isSelected(line.materialTypeId))
          : day.isSelected(id))
      );
    }),
  );

  return (
    <div className="flex flex-col gap-4">
      <LoadedItems
        from={jobs}
        empty={{
          icon: 'job-production-plan',
          title: 'No jobs on this day',
          description: 'Jobs show here once a plan hauls from this site or to it.',
        }}
      >
        {(plans) => (
          <div className="flex flex-col gap-4">
            {sortByDate(plans, 'startAt').map((plan) => (
              <JobCard key={plan.id} {...{ plan, day, isCompact }} />
            ))}
          </div>
        )}
      </LoadedItems>

      {others.size > 0 && (
        <Card title="Other Jobs" subtitle="Known only from the site's tickets">
          <List aria-label="Other jobs">
            {[...others].map(([job, tickets]) => (
              <ListItem
                key={job}
                title={job || 'No job number'}
                subtitle={countOf(tickets.length, 'load')}
                aside={`${formatNumber(sumBy(tickets, 'tons'), { precision: 0 })} tons`}
              />
            ))}
          </List>
        </Card>
      )}
    </div>
  );
});
