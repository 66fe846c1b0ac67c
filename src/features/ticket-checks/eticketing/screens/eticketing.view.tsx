import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { formatJobLabel } from '@lib/labels/job-labels';
import { sortByDescending } from '@lib/lists/sort-by';
import { NetworkStatus } from '@platform/network/network-status';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { AlertBox } from '@ui/alerts/alert-box';
import { Badge } from '@ui/badges/badge';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { Facts } from '@ui/text/facts';
import { EticketingRoute } from './eticketing.route';

export const EticketingView = routeView(EticketingRoute, ({ route, screen, modelTask }) => {
  const formatWhen = useFormatWhen();
  const { isOffline } = useService(NetworkStatus);
  const storedPlans = useService(Store)
    .peekAll('job-production-plan-inspectable-summary-lite')
    .filter(({ developerId }) => developerId === route.developerId);

  return (
    <PageLayout
      title="E-Ticketing"
      subtitle="The plans that supply your projects, with the tickets of their loads"
      icon="material-transaction"
      toolbar={<ListFilters screen={screen} />}
    >
      {isOffline && <AlertBox>You are offline. These are the plans that were loaded last.</AlertBox>}
      <LoadedList
        aria-label="Plans"
        from={modelTask}
        items={isOffline ? sortByDescending(storedPlans, 'startOn') : undefined}
        showsHeld
        empty={emptyOrNoMatches(screen, {
          icon: 'material-transaction',
          title: 'No plans to inspect in these days',
          description: 'Plans that supply your projects appear here, with the tickets of their loads.',
        })}
      >
        {(plan) => (
          <ListItem
            title={formatJobLabel(plan)}
            subtitle={<Facts of={[plan.jobSiteName, plan.customerCompanyName, plan.plannerName]} />}
            aside={
              <span className="flex items-center gap-2">
                {plan.isNightJob && <Badge>Night</Badge>}
                {formatWhen(plan.startOn)}
              </span>
            }
            link={{ to: '~eticketing.show', params: { job_production_plan_id: plan.id } }}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
