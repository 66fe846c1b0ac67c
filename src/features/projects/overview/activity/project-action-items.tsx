import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { mapLoadable } from '@core/tasks/loadable';
import { useQueryAll } from '@data/loading/use-query-all';
import { useNewRecord } from '@data/persistence/use-new-record';
import { Store } from '@data/store/store';
import { NewActionItemDialog } from '@features/management/action-items/form/new-action-item-dialog';
import { ActionItemListItem } from '@features/management/action-items/lists/action-item-list-item';
import { heldActionItems } from '@features/management/action-items/lists/filter-rules';
import { sortBy } from '@lib/lists/sort-by';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

const LAST = '~';

/** Lists a project's open action items by their due day, and those that are done. */
export const ProjectActionItems = observer(function ProjectActionItems({
  project,
}: {
  project: RecordOf<'project'>;
}) {
  const store = useService(Store);
  const newItem = useNewRecord('action-item');

  const load = useQueryAll('action-item', {
    filter: { project: project.id },
    include: 'project,responsible-person',
  });
  const items = heldActionItems(store).filter((item) => item.projectId === project.id);
  const open = sortBy(
    items.filter(({ completedOn }) => !completedOn),
    (item) => item.dueOn ?? LAST,
  );
  const done = sortBy(
    items.filter(({ completedOn }) => completedOn),
    'completedOn',
  );

  return (
    <>
      <Card
        title="Open"
        actions={
          <Btn
            size="sm"
            icon="plus"
            onClick={() =>
              newItem.open({
                project,
                source: project,
                responsibleOrganizationModelName: 'broker',
                responsibleOrganizationId: project.brokerId,
              })
            }
          >
            New Action Item
          </Btn>
        }
      >
        <LoadedList
          aria-label="Open action items"
          from={mapLoadable(load, () => open)}
          empty={{ title: 'Nothing is left to do', isCompact: true }}
        >
          {(item) => <ActionItemListItem item={item} />}
        </LoadedList>
      </Card>

      {done.length > 0 && (
        <Card title="Completed">
          <LoadedList
            aria-label="Completed action items"
            from={mapLoadable(load, () => done)}
            empty={{ title: '' }}
          >
            {(item) => <ActionItemListItem item={item} />}
          </LoadedList>
        </Card>
      )}

      {newItem.record && (
        <NewActionItemDialog item={newItem.record} afterSave={newItem.close} onClose={newItem.close} />
      )}
    </>
  );
});
