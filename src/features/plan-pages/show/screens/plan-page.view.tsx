import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { ErrorBoundary } from '@core/views/error-boundary';
import { ActivityFeed } from '@features/plans/activity/activity-feed';
import { planTitle } from '@features/plans/frame/plan-title';
import { PlanRoute } from '@features/plans/frame/plan.route';
import { AssignmentBanner } from '@features/plans/roster/assignment-banner';
import { HoldNotice } from '@features/plans/status/hold-notice';
import { SetbackNotice } from '@features/plans/status/setback-notice';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { PlanActions } from '../actions/plan-actions';
import { DayAndPlace } from '../sections/day-and-place';
import { PlanSummary } from '../sections/plan-summary';
import { PlanPageRoute } from './plan-page.route';
import { PlanSections } from './plan-sections';

export const PlanPageView = routeView(PlanPageRoute, function PlanPage({ screen, modelTask }) {
  const { isManagerOfCustomer } = useService(SessionUser);

  return (
    <RecordPage
      from={useRoute(PlanRoute).modelTask}
      title="Job Production Plan"
      icon="job-production-plan"
      width="full"
      header={(plan) => ({
        title: planTitle(plan),
        subtitle: <DayAndPlace plan={plan} />,
        status: (
          <>
            {plan.isTemplate && <Badge>Template</Badge>}
            {(!plan.isTemplateOnly || isCalledOff(plan)) && <StatusBadge status={plan.status} />}
          </>
        ),
        actions: <PlanActions plan={plan} />,
        aside: (
          // The activity has internal comments and costs, so it is not printed.
          <div className="contents print:hidden">
            <ErrorBoundary>
              <ActivityFeed plan={plan} canViewAll={isManagerOfCustomer} />
            </ErrorBoundary>
          </div>
        ),
      })}
    >
      {(plan) => (
        <>
          {plan.isManagingCrewRequirements && <AssignmentBanner plan={plan} />}
          <SetbackNotice plan={plan} />
          <HoldNotice plan={plan} />
          <PlanSummary plan={plan} tickets={modelTask} />
          <PlanSections plan={plan} screen={screen} />
        </>
      )}
    </RecordPage>
  );
});
