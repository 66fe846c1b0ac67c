import { routeView } from '@core/router/route-view';
import { ActivityBtn } from '@features/plans/activity/activity-btn';
import { formatDay } from '@lib/dates/format-in-zone';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { PlanEditForm } from '../plan-edit-form';
import { EditPlanRoute } from './edit-plan.route';

export const EditPlanView = routeView(EditPlanRoute, ({ modelTask, screen }) => (
  <RecordPage
    from={modelTask}
    title="Edit Plan"
    icon="job-production-plan"
    header={(plan) => ({
      title: (plan.isTemplate ? plan.templateName : plan.jobName) || 'Edit Plan',
      subtitle: plan.isTemplate ? 'Template' : formatDay(plan.startOn, 'dddd, MMMM D, YYYY'),
      status: <StatusBadge status={plan.status} />,
      actions: <ActivityBtn plan={plan} />,
    })}
  >
    {(plan) => (
      <PlanEditForm
        plan={plan}
        searchText={screen.search}
        onSearch={(text) => (screen.search = text)}
        openSections={screen.openSections}
        onOpenSections={(sections) => (screen.openSections = sections)}
      />
    )}
  </RecordPage>
));
