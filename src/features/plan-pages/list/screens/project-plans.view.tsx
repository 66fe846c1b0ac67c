import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { useState } from 'react';
import { ListMode } from '../list-mode';
import { PlanDays } from '../rows/plan-days';
import { ProjectPlansRoute } from './project-plans.route';

export const ProjectPlansView = routeView(ProjectPlansRoute, ({ route, modelTask }) => {
  const [mode] = useState(() => new ListMode());

  return (
    <PageLayout title={route.isOfToday ? 'Today' : 'Plans'} icon="job-production-plan" width="full">
      <LoadedItems
        from={modelTask}
        empty={{
          icon: 'job-production-plan',
          title: route.isOfToday ? 'No plans today' : 'No plans from today on',
          description: 'Plan the project’s revenue items, and the days appear here.',
        }}
      >
        {(days) => (
          <PlanDays
            days={days}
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
