import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { PlaybookSwitches } from '../playbook';
import { ObjectiveRow } from '../rows/objective-row';
import { PlaybookRoute } from './playbook.route';

export const ObjectiveView = routeView(PlaybookRoute, ({ route, screen, modelTask }) => {
  const objective = useService(Store).peek('objective', route.param('objective_id'));

  return (
    <PageLayout
      title={objective?.label ?? 'Objective'}
      icon="objective"
      toolbar={<PlaybookSwitches screen={screen} />}
    >
      <LoadedList
        aria-label="Objective"
        from={modelTask}
        items={objective ? [objective] : []}
        empty={{ icon: 'objective', title: 'Not found', description: 'It may have been deleted.' }}
      >
        {(each) => (
          <ObjectiveRow objective={each} playbook={{ screen, reload: modelTask.reload }} isOpenAtFirst />
        )}
      </LoadedList>
    </PageLayout>
  );
});
