import { routeView } from '@core/router/route-view';
import { sortByDate } from '@lib/dates/compare-dates';
import { formatJobName } from '@lib/labels/job-labels';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { planZone } from '@records/plans/plan-zone';
import { Card } from '@ui/cards/card';
import { DateStepper } from '@ui/dates/date-stepper';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { SupplierPlansRoute } from '../supplier-plans.route';

export const SupplierPlansView = routeView(SupplierPlansRoute, ({ route, screen, modelTask }) => {
  const formatDateTime = useFormatDateTime();

  return (
    <PageLayout
      title="Plans"
      icon="job-production-plan"
      toolbar={<DateStepper value={route.day} onChange={(day) => (screen.startDate = day)} />}
    >
      <LoadedItems
        from={modelTask}
        empty={{
          icon: 'job-production-plan',
          title: 'No plans on this day',
          description: "Plans show here once they name one of the supplier's active sites.",
        }}
      >
        {(siteDays) => (
          <div className="grid grid-cols-1 gap-4">
            {siteDays.map(({ site, plans }) => (
              <Card key={site.id} title={site.name} subtitle={countOf(plans.length, 'plan')}>
                <List>
                  {sortByDate(plans, 'startAt').map((plan) => (
                    <ListItem
                      key={plan.id}
                      title={formatJobName(plan)}
                      subtitle={
                        <Facts
                          of={[
                            formatDateTime(plan.startAt, 'LT', { timeZone: planZone(plan) }),
                            plan.customer?.companyName,
                          ]}
                        />
                      }
                      aside={<StatusBadge status={plan.status} />}
                    />
                  ))}
                </List>
              </Card>
            ))}
          </div>
        )}
      </LoadedItems>
    </PageLayout>
  );
});
