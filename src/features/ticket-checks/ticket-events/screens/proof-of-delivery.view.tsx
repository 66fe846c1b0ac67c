import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { TicketLoader } from '@features/ticket-checks/review/ticket-loader';
import { formatJobName } from '@lib/labels/job-labels';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { FilterControl } from '@ui/filters/filter-control';
import { PageLayout } from '@ui/page/page-layout';
import { Select } from '@ui/selects/select';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { TicketEventsTable } from '../ticket-events-table';
import { ProofOfDeliveryRoute } from './proof-of-delivery.route';

export const ProofOfDeliveryView = routeView(ProofOfDeliveryRoute, ({ screen, modelTask }) => {
  const formatWhen = useFormatWhen();
  const plans = modelTask.value ?? [];
  // If the chosen plan is not among those of these days, the first one of them is shown.
  const planId = (plans.find(({ id }) => id === screen.selectedPlanId) ?? plans[0])?.id;

  return (
    <PageLayout
      title="Proof Of Delivery"
      subtitle="A plan's loads, with their inspections and site events"
      icon="check-circle"
      toolbar={
        <div className="flex flex-wrap items-center gap-2">
          <FilterControl screen={screen} name="startOn" place="bar" />
          <Select<string>
            label="Plan"
            className="w-80 max-w-full"
            isLabelHidden
            isLoading={modelTask.isLoading}
            options={plans.map((plan) => ({
              value: plan.id,
              label: formatJobName(plan),
              description: formatWhen(plan.startOn),
            }))}
            value={planId}
            onChange={(id) => (screen.selectedPlanId = id)}
          />
        </div>
      }
    >
      <LoadedItems from={modelTask} empty={{ icon: 'job-production-plan', title: 'No plans on these days' }}>
        {() => planId && <Deliveries key={planId} planId={planId} />}
      </LoadedItems>
    </PageLayout>
  );
});

const Deliveries = observer(function Deliveries({ planId }: { planId: string }) {
  const loader = useService(TicketLoader);
  const tickets = useComputedTask(planId, (id) => loader.queryInspected({ 'job-production-plan-id': id }));
  useRefreshWhileShown(tickets, { every: WHEN_USER_RETURNS });

  return (
    <LoadedItems
      from={tickets}
      empty={{ icon: 'material-transaction', title: 'Nothing has been hauled for this plan yet' }}
    >
      {(rows) => <TicketEventsTable tickets={rows.filter((ticket) => ticket.isNotInvalidated)} />}
    </LoadedItems>
  );
});
