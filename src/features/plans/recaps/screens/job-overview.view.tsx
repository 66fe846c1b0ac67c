import { routeView } from '@core/router/route-view';
import type { RecordOf } from '@core/store/record-types';
import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { Card } from '@ui/cards/card';
import { CardsContainer } from '@ui/cards/cards-container';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { MenuItem } from '@ui/overlays/menu';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { useState } from 'react';
import { RecapDialog } from '../recap-dialog';
import { JobOverviewRoute } from './job-overview.route';

type Plan = RecordOf<'job-production-plan'>;

export const JobOverviewView = routeView(JobOverviewRoute, function JobOverview({ screen, modelTask }) {
  const [recapped, setRecapped] = useState<Plan | null>(null);

  return (
    <PageLayout
      title="Job Overview"
      subtitle="How each day’s jobs went"
      icon="newspaper"
      toolbar={<ListFilters screen={screen} />}
    >
      <LoadedItems
        from={modelTask}
        empty={emptyOrNoMatches(screen, {
          icon: 'job-production-plan',
          title: 'No jobs yet',
          description: 'A plan shows here from its day on.',
        })}
      >
        {(plans) => (
          <CardsContainer>
            {[...groupToMap(plans, (plan) => plan.startOn)].map(([day, ofDay]) => (
              <Card key={day ?? ''} title={formatDay(day, 'dddd, MMM D') || 'No day'}>
                <List>
                  {ofDay.map((plan) => (
                    <ListItem
                      key={plan.id}
                      link={{ to: '~job-production-plans.show', params: { job_production_plan_id: plan.id } }}
                      title={plan.jobName || plan.formattedJobName}
                      subtitle={joinPresent([plan.jobName && plan.jobNumber, tonsOf(plan)], ' · ')}
                      aside={<StatusBadge status={plan.status} />}
                      menu={
                        <>
                          <MenuItem icon="newspaper" onClick={() => setRecapped(plan)}>
                            Recap and Comments
                          </MenuItem>
                          <MenuItem
                            icon="job-site"
                            onClick={() => (screen.selectedJobSite = plan.jobSiteId ?? '')}
                          >
                            Only This Job Site
                          </MenuItem>
                        </>
                      }
                    />
                  ))}
                </List>
              </Card>
            ))}
          </CardsContainer>
        )}
      </LoadedItems>

      {recapped && <RecapDialog plan={recapped} onClose={() => setRecapped(null)} />}
    </PageLayout>
  );
});

/** Leaves out the planned tons of a plan that is counted in another unit. */
function tonsOf({ tons, plannedTons }: Plan): string {
  const whole = (value: number) => formatNumber(value, { precision: 0 });

  return `${whole(tons ?? 0)} ${plannedTons ? `of ${whole(plannedTons)} ` : ''}tons`;
}
