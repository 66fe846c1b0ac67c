import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { Btn } from '@ui/buttons/btn';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { Switch } from '@ui/inputs/switch';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PlayPicker } from './play-picker';
import { ObjectiveRow } from './rows/objective-row';
import type { PlaybookScreen } from './screens/playbook-screen';
import type { PlaybookRoute } from './screens/playbook.route';

/** Shows objectives as a tree, with their key results. */
export const Playbook = observer(function Playbook({ route }: { route: PlaybookRoute }) {
  const { screen, modelTask } = route;
  const store = useService(Store);
  const [isAdding, setIsAdding] = useState(false);

  const { branch_id: branchId, project_id: projectId } = route.params;
  const organization = store.peek('broker', branchId);

  return (
    <PageLayout
      title="Vantrel"
      subtitle="Objectives, with the key results that show how far each has come"
      icon="objective"
      toolbar={
        <ListFilters screen={screen} shownCount={2}>
          <PlaybookSwitches screen={screen} />
        </ListFilters>
      }
      actions={
        organization && (
          <Btn variant="primary" icon="plus" onClick={() => setIsAdding(true)}>
            New Objective
          </Btn>
        )
      }
    >
      <LoadedList
        aria-label="Objectives"
        from={modelTask}
        items={screen.shown}
        empty={emptyOrNoMatches(screen, {
          icon: 'objective',
          title: 'No objectives yet',
          description:
            'An objective says what is to be achieved, and its key results by what it is measured.',
        })}
      >
        {(objective) => (
          <ObjectiveRow objective={objective} playbook={{ screen, reload: modelTask.reload }} />
        )}
      </LoadedList>

      {isAdding && (
        <PlayPicker
          {...{ organization, projectId }}
          tree={screen.tree}
          onClose={() => setIsAdding(false)}
          afterSave={modelTask.reload}
        />
      )}
    </PageLayout>
  );
});

export const PlaybookSwitches = observer(function PlaybookSwitches({ screen }: { screen: PlaybookScreen }) {
  return (
    <>
      <Switch
        label="Drive Charts"
        value={screen.showDriveChart}
        onChange={(isOn) => (screen.showDriveChart = isOn)}
      />
      <Switch
        label="Summaries"
        value={screen.showSummaries}
        onChange={(isOn) => (screen.showSummaries = isOn)}
      />
      <Btn size="sm" onClick={screen.toggleAll}>
        {screen.isExpanded ? 'Collapse All' : 'Expand All'}
      </Btn>
    </>
  );
});
