import { routeView } from '@core/router/route-view';
import type { RecordOf } from '@core/store/record-types';
import { AssociatedPlans } from '@features/plans/reports/associated-plans';
import { MaterialSummary } from '@features/tickets/material-summary/material-summary';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { Tabs } from '@ui/navigation/tabs';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import type { ReactNode } from 'react';
import { ProjectActionItems } from '../activity/project-action-items';
import { ProjectDiscussion } from '../activity/project-discussion';
import { ProjectMaterials } from '../activity/project-materials';
import { ProjectSubscribers } from '../links/project-subscribers';
import { ActivityRoute } from './activity.route';

type View =
  | 'discussion'
  | 'plans'
  | 'subscribers'
  | 'action-items'
  | 'resources'
  | 'job_history'
  | 'material_summary';

interface Shown {
  label: string;
  draw: (project: RecordOf<'project'>, today: string) => ReactNode;
}

const VIEWS: Record<View, Shown> = {
  discussion: { label: 'Discussion', draw: (project) => <ProjectDiscussion project={project} /> },
  plans: {
    label: 'Plans',
    draw: ({ id }, today) => (
      <AssociatedPlans
        modelName="project"
        id={id}
        filters={{ 'start-on-min': today, 'is-template': false }}
      />
    ),
  },
  subscribers: { label: 'Subscribers', draw: ({ id }) => <ProjectSubscribers projectId={id} /> },
  'action-items': { label: 'Action Items', draw: (project) => <ProjectActionItems project={project} /> },
  resources: { label: 'Resources', draw: ({ id }) => <ProjectMaterials projectId={id} /> },
  job_history: {
    label: 'Job History',
    draw: ({ id }) => <AssociatedPlans modelName="project" id={id} filters={{ 'is-template': false }} />,
  },
  material_summary: { label: 'Material Summary', draw: ({ id }) => <MaterialSummary projectId={id} /> },
};
const KEYS = Object.keys(VIEWS) as View[];

export const ActivityView = routeView(ActivityRoute, ({ route, screen, modelTask }) => {
  const selected = KEYS.find((key) => key === screen.view) ?? 'discussion';
  const today = route.use(DateTimeFormatter).readersToday();

  return (
    <PageLayout title="Activity" icon="comment">
      <Loaded from={modelTask}>
        {(project) => (
          <Tabs<View>
            aria-label="Activity"
            tabs={KEYS.map((id) => ({ id, label: VIEWS[id].label }))}
            selected={selected}
            onSelect={(view) => (screen.view = view)}
          >
            <div className="grid grid-cols-1 gap-4">{VIEWS[selected].draw(project, today)}</div>
          </Tabs>
        )}
      </Loaded>
    </PageLayout>
  );
});
