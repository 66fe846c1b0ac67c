import { useRoute } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import { ProjectRoute } from '@features/projects/frame/project.route';
import { MaterialSummary } from '@features/tickets/material-summary/material-summary';
import type { IconName } from '@ui/icons/icon-registry';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { ProjectActionItems } from '../activity/project-action-items';
import { ProjectMaterials } from '../activity/project-materials';
import { ProjectSubscribers } from '../links/project-subscribers';

/** Makes a page for a part that the activity page also shows. */
function pageOf(title: string, icon: IconName, draw: (project: RecordOf<'project'>) => ReactNode) {
  return observer(function PiecePage() {
    const { modelTask } = useRoute(ProjectRoute);

    return (
      <PageLayout title={title} icon={icon}>
        <Loaded from={modelTask}>{draw}</Loaded>
      </PageLayout>
    );
  });
}

export const SubscribersView = pageOf('Subscribers', 'users', ({ id }) => (
  <ProjectSubscribers projectId={id} />
));
export const ActionItemsView = pageOf('Action Items', 'action-item', (project) => (
  <ProjectActionItems project={project} />
));
export const ResourcesView = pageOf('Resources', 'material-type', ({ id }) => (
  <ProjectMaterials projectId={id} />
));
export const MaterialSummaryView = pageOf('Material Summary', 'material-transaction', ({ id }) => (
  <MaterialSummary projectId={id} />
));
