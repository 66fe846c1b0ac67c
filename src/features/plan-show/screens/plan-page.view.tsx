import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { ErrorBoundary } from '@core/views/error-boundary';
import { ActivityFeed } from '@features/plan-activity/activity-feed';
import { AssignmentBanner } from '@features/plan-roster/assignment-banner';
import { formatDay } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { HoldNotice } from '../actions/hold-notice';
import { PlanActions } from '../actions/plan-actions';
import { PlanRoute } from '../plan.route';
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
        title: (plan.isTemplate && plan.templateName) || plan.formattedJobName,
        subtitle: joinPresent([formatDay(plan.startOn, 'dddd, MMM D, YYYY'), plan.jobSite?.name], ' · '),
        status: plan.isTemplate ? <Badge>Template</Badge> : <StatusBadge status={plan.status} />,
        actions: <PlanActions plan={plan} />,
        aside: (
          <ErrorBoundary>
            <ActivityFeed plan={plan} canViewAll={isManagerOfCustomer} />
          </ErrorBoundary>
        ),
      })}
    >
      {(plan) => (
        <>
          {plan.isManagingCrewRequirements && <AssignmentBanner planId={plan.id} />}
          <HoldNotice plan={plan} />
          <PlanSummary plan={plan} tickets={modelTask} />
          <PlanSections plan={plan} screen={screen} />
        </>
      )}
    </RecordPage>
  );
});
