import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { Btn } from '@ui/buttons/btn';
import { SearchInput } from '@ui/inputs/search-input';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { useState } from 'react';
import { ObjectiveForm } from '../form/objective-form';
import { ObjectiveRow } from '../rows/objective-row';
import { PlaysRoute } from './plays.route';

/** Lists the plays. Organizations and projects copy them to start their objectives. */
export const PlaysView = routeView(PlaysRoute, ({ screen, modelTask }) => {
  const [isAdding, setIsAdding] = useState(false);
  const playbook = { screen, reload: modelTask.reload };

  const plays = useService(Store)
    .peekAll('objective')
    .filter((each) => each.isTemplate && !each.isNew && !each.parentId)
    .filter((each) => screen.tree.matchesSearch(each, screen.searchQuery));

  return (
    <PageLayout
      title="Vantrel Playbook"
      subtitle="Ready-made objectives, from which organizations and projects start their own"
      icon="circle-info"
      toolbar={
        <SearchInput
          label="Search"
          value={screen.searchQuery}
          onSearch={(text) => (screen.searchQuery = text)}
        />
      }
      actions={
        <Btn variant="primary" icon="plus" onClick={() => setIsAdding(true)}>
          New Play
        </Btn>
      }
    >
      <LoadedList
        aria-label="Plays"
        from={modelTask}
        items={sortBy(plays, 'label')}
        empty={{
          icon: 'objective',
          title: 'No plays',
          description: 'A play is an objective with its key results, from which others can be started.',
        }}
      >
        {(play) => <ObjectiveRow objective={play} playbook={playbook} />}
      </LoadedList>

      {isAdding && (
        <ObjectiveForm
          isTemplate
          tree={screen.tree}
          onClose={() => setIsAdding(false)}
          afterSave={modelTask.reload}
        />
      )}
    </PageLayout>
  );
});
