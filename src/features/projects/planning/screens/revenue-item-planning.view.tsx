import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import type { PhaseRevenueItem } from '@features/projects/estimates/estimate-parent';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { heldRevenueItemsOf } from '@features/projects/items/project-revenue-items';
import { toggled } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { WeekStepper } from '@ui/dates/week-stepper';
import { PageLayout } from '@ui/page/page-layout';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import { useState } from 'react';
import { RevenueItemPlanningRow } from '../revenue-item-planning-row';
import { RevenueItemPlanningRoute, SPANS } from './revenue-item-planning.route';

const SPAN_OPTIONS = SPANS.map((value) => ({ value, label: countOf(value, 'week') }));

export const RevenueItemPlanningView = routeView(RevenueItemPlanningRoute, ({ route, screen, modelTask }) => {
  const store = useService(Store);
  const projectId = route.param('project_id');
  const estimates = useService(ProjectFigures).estimateSetsOf(projectId);
  const [marked, setMarked] = useState<readonly PhaseRevenueItem[]>([]);

  return (
    <PageLayout
      title="Revenue Item Planning"
      subtitle="On which days the work that the developer pays for is done"
      icon="calendar"
      width="full"
      toolbar={
        <div className="flex flex-wrap items-center gap-3">
          <WeekStepper value={route.firstDay} onChange={(day) => (screen.startOn = day)} />
          <BtnGrp
            aria-label="Weeks shown"
            options={SPAN_OPTIONS}
            selected={route.weeks}
            onSelect={(weeks: number) => (screen.weeks = weeks)}
          />
        </div>
      }
    >
      <FailedPart heading="The estimates could not be loaded" from={estimates} beside={modelTask} />
      <LoadedItems
        from={modelTask}
        items={heldRevenueItemsOf(store, projectId)}
        empty={{
          icon: 'project-estimates',
          title: 'No revenue items yet',
          description: 'Add what the developer pays for, and plan it here.',
          action: <BtnLinkTo to="~revenue-items">Revenue Items</BtnLinkTo>,
        }}
      >
        {(items) => (
          <div className="grid grid-cols-1 gap-4">
            {items.map((item) => (
              <RevenueItemPlanningRow
                key={item.id}
                projectRevenueItem={item}
                days={route.days}
                isEstimated={estimates.value !== undefined}
                additionalProjectPhaseRevenueItems={marked}
                onMark={(phaseItem) => setMarked(toggled(marked, phaseItem))}
                onPlannedAlong={() => setMarked([])}
              />
            ))}
          </div>
        )}
      </LoadedItems>
    </PageLayout>
  );
});
