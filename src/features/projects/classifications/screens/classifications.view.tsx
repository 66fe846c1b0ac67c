import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { BRANCH } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { SearchInput } from '@ui/inputs/search-input';
import { PageLayout } from '@ui/page/page-layout';
import { useState } from 'react';
import type { ClassificationType } from '../classification-options-loader';
import { ClassificationTable } from '../table/classification-table';
import { ClassificationsRoute } from './classifications.route';

const TYPING_PAUSE_MS = 500;

/** Makes the page of one kind of classification. Branches and administrators edit it, and everybody can read it under "about". */
function viewOf(modelName: ClassificationType, title: string, subtitle: string) {
  return routeView(ClassificationsRoute, ({ route, screen }) => {
    const { isMemberOfBranch } = useService(SessionUser);
    const [isAdding, setIsAdding] = useState(false);
    const isOfBranch = route.routeName.startsWith(`${BRANCH}.`);
    const isReadOnly = route.routeName.startsWith('about.') || (isOfBranch && !isMemberOfBranch);

    return (
      <PageLayout
        title={title}
        subtitle={subtitle}
        icon="layers"
        toolbar={
          <SearchInput
            value={screen.classificationNameOrId}
            placeholder="Name or ID"
            debounce={TYPING_PAUSE_MS}
            className="w-full sm:max-w-xs"
            onSearch={(text) => (screen.classificationNameOrId = text)}
          />
        }
        actions={
          !isReadOnly && (
            <Btn variant="primary" icon="plus" onClick={() => setIsAdding(true)}>
              New Classification
            </Btn>
          )
        }
      >
        <ClassificationTable
          modelName={modelName}
          brokerId={isOfBranch ? route.param('branch_id') : null}
          classificationNameOrId={screen.classificationNameOrId}
          isReadOnly={isReadOnly}
          isAdding={isAdding}
          onAdded={() => setIsAdding(false)}
        />
      </PageLayout>
    );
  });
}

export const views = {
  cost: viewOf(
    'project-cost-classification',
    'Project Cost Classifications',
    'What the costs of a project are for.',
  ),
  resource: viewOf(
    'project-resource-classification',
    'Project Resource Classifications',
    'What the costs of a project are spent on.',
  ),
  revenue: viewOf(
    'project-revenue-classification',
    'Project Revenue Classifications',
    'What developers pay for.',
  ),
};
