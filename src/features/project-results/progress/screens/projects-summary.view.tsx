import { routeView } from '@core/router/route-view';
import { ProjectPicker } from '@features/record-controls/pickers/project-picker';
import { FilterControl } from '@ui/filters/filter-control';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { RevenueItemSummary } from '../revenue-item-summary';
import { ProjectsSummaryRoute } from './revenue-item-summary.route';

/** Shows the same summary for several of a branch's projects. */
export const ProjectsSummaryView = routeView(ProjectsSummaryRoute, ({ screen }) => {
  const { period, projectIds } = screen;

  return (
    <PageLayout
      title="Revenue Item Summary"
      subtitle="How much of each item was done, and what it cost"
      icon="project-estimates"
      width="full"
      toolbar={
        <div className="flex flex-wrap items-center gap-3">
          <FilterControl screen={screen} name="startOn" place="bar" />
          <ProjectPicker
            label="Projects"
            isLabelHidden
            blankLabel="Choose projects"
            className="w-full sm:w-72"
            isMultiple
            value={projectIds}
            onChange={(ids) => (screen.projectIds = ids)}
          />
        </div>
      }
    >
      {projectIds.length === 0 ? (
        <EmptyState
          icon="project"
          title="No project chosen"
          description="Choose the projects whose revenue items are to be added up."
        />
      ) : (
        <RevenueItemSummary {...{ projectIds, ...period }} />
      )}
    </PageLayout>
  );
});
