import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import { useStillGoingOn } from '@features/plans/summary/use-still-going-on';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import { useState } from 'react';
import { ListMode } from '../list-mode';
import { PlanDays } from '../rows/plan-days';
import { ProjectPlansRoute } from './project-plans.route';

export const ProjectPlansView = routeView(ProjectPlansRoute, ({ route, modelTask }) => {
  // The owner's inspectors look here before they drive to a job.
  useRefreshWhileShown(modelTask, { every: 5 * 60_000 });
  const [mode] = useState(() => new ListMode());
  const { today } = useService(NavHierarchy);
  const earlier = useStillGoingOn(today, { project: route.param('project_id') }, SUMMARY_QUERY);
  const plans = uniq([...(earlier.value ?? []), ...(modelTask.value ?? [])]);
  const days = [...groupToMap(plans, ({ startOn }) => startOn ?? today)];

  return (
    <PageLayout title={route.isOfToday ? 'Today' : 'Plans'} icon="job-production-plan" width="full">
      <FailedPart heading="The night's work could not be loaded" from={earlier} />
      <LoadedItems
        from={modelTask}
        items={plans}
        empty={{
          icon: 'job-production-plan',
          title: route.isOfToday ? 'No plans today' : 'No plans from today on',
          description: 'Plan the project’s revenue items, and the days appear here.',
          action: <BtnLinkTo to="~revenue-item-planning">Revenue Item Planning</BtnLinkTo>,
        }}
      >
        {() => (
          <PlanDays
            days={days.map(([startOn, jobProductionPlans]) => ({ startOn, jobProductionPlans }))}
            mode={mode}
            showsCustomer
            rowLimit={route.rowLimit}
            onReachEnd={route.showMoreRows}
          />
        )}
      </LoadedItems>
    </PageLayout>
  );
});
