import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { PlanRoute } from '../plan.route';
import { PlanPageRoute } from './plan-page.route';
import { PlanSections } from './plan-sections';

export const PlanPageView = routeView(PlanPageRoute, function PlanPage({ screen }) {
  return (
    <RecordPage
      from={useRoute(PlanRoute).modelTask}
      title="Job Production Plan"
      header={(plan) => ({
        title: plan.formattedJobName,
        status: <StatusBadge status={plan.status} />,
        actions: (
          <BtnLinkTo to="~job-production-plans.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
      })}
    >
      {(plan) => <PlanSections plan={plan} screen={screen} />}
    </RecordPage>
  );
});
