import { routeView } from '@core/router/route-view';
import { useViewState } from '@core/views/use-view-state';
import { formatDay } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { KeepsEntries } from '@ui/inputs/keeps-entries';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { Loaded } from '@ui/states/loaded';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { MonitoringDetails } from '../monitoring-details';
import { usePlanTime } from '../panels/use-plan-time';
import { type MonitorProps, PlanMonitor } from '../plan-monitor';
import { PlanSelector } from '../plan-selector';
import { PlanMonitoringRoute } from './plan-monitoring.route';

export const PlanMonitoringView = routeView(PlanMonitoringRoute, ({ screen }) => {
  const { planId, hideSelector, organization } = screen;

  return (
    <PageLayout
      title="Plan Monitoring"
      subtitle="How a plan is going, against what was planned"
      width="full"
      toolbar={
        !(hideSelector && planId) && (
          <PlanSelector {...{ organization, planId }} onSelect={(id) => (screen.planId = id)} />
        )
      }
    >
      <KeepsEntries items={planId ? [planId] : []} keyOf={String}>
        {(id) => <Monitor planId={id} />}
      </KeepsEntries>
      {!planId && (
        <EmptyState
          icon="job-production-plan"
          title="Choose a plan"
          description="Watch its tons, its trucks and what holds it up, as the day goes."
        />
      )}
    </PageLayout>
  );
});

const Monitor = observer(function Monitor({ planId }: { planId: string }) {
  const monitor = useViewState(PlanMonitor, { planId });
  const plan = monitor.value;

  if (!plan)
    return (
      <Loaded from={monitor} empty={{ icon: 'search', title: 'Plan not found' }}>
        {() => null}
      </Loaded>
    );

  return (
    <div className="grid grid-cols-1 gap-4">
      <PlanHeading {...{ monitor, plan }} />
      <FailedPart heading="These figures may be out of date" from={monitor} />
      <MonitoringDetails {...{ monitor, plan }} />
    </div>
  );
});

const PlanHeading = observer(function PlanHeading({ monitor, plan }: MonitorProps) {
  const time = usePlanTime(plan);

  return (
    <div className="flex flex-wrap items-center gap-2">
      <div className="min-w-0 grow basis-64 wrap-anywhere">
        <h2 className="text-base font-semibold">
          {plan.jobName}{' '}
          {monitor.isPolling && plan.isLive && (
            <Badge tone="green" hasDot>
              Live
            </Badge>
          )}
          {plan.status !== 'approved' && <StatusBadge status={plan.status} />}
        </h2>
        <p className="text-ink-muted">
          {joinPresent(
            [
              plan.jobNumber,
              plan.customer?.companyName,
              formatDay(plan.startOn, 'ddd, MMM D'),
              `Updated ${time(plan.lastRefreshedAt)}`,
            ],
            ' · ',
          )}
        </p>
      </div>
      <Btn onClick={monitor.toggleIsPolling}>{monitor.isPolling ? 'Pause' : 'Follow'}</Btn>
      <Btn isPending={monitor.refreshTask.isRunning} onClick={monitor.retry}>
        Refresh
      </Btn>
      <BtnLinkTo to="browse.branches.show.customers.show.job-production-plans.show" params={plan.routeParams}>
        Open Plan
      </BtnLinkTo>
    </div>
  );
});
