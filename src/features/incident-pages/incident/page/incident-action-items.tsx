import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import { useNewRecord } from '@data/persistence/use-new-record';
import { responsibleForIncident } from '@features/incidents/root-causes/responsible-for-incident';
import { NewActionItemDialog } from '@features/management/action-items/form/new-action-item-dialog';
import { ActionItemListItem } from '@features/management/action-items/lists/action-item-list-item';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import type { IncidentProps } from './incident-props';

const INCLUDES = [
  'responsible-organization',
  'responsible-person',
  'action-item-team-members',
  'incident',
  'project',
];

export const IncidentActionItems = observer(function IncidentActionItems({
  incident,
  afterAdd,
}: IncidentProps & { afterAdd?: () => void }) {
  const newItem = useNewRecord('action-item');
  const organizations = responsibleForIncident(incident, useService(SessionUser));

  const loading = useQueryAll('action-item', {
    filter: { 'source-type': 'Incident', incident: incident.id },
    include: INCLUDES,
  });

  // Read from the incident, so that an item that was just added to a root cause shows, too.
  const items = loading.value && incident.actionItems.filter(({ isNew }) => !isNew);
  const { isLoading, errors, retry } = loading;

  function addItem() {
    const [organization] = organizations;

    newItem.open({
      source: incident,
      responsibleOrganizationModelName: organization?.type ?? null,
      responsibleOrganizationId: organization?.id,
    });
  }

  return (
    <Card
      title="Action Items"
      actions={
        incident.isEditable && (
          <Btn size="sm" icon="plus" onClick={addItem}>
            Add Action Item
          </Btn>
        )
      }
    >
      <LoadedList
        aria-label="Action Items"
        from={{ value: items, isLoading, errors, retry }}
        empty={{ title: 'No action items', isCompact: true }}
      >
        {(item: RecordOf<'action-item'>) => <ActionItemListItem item={item} />}
      </LoadedList>
      {newItem.record && (
        <NewActionItemDialog
          item={newItem.record}
          organizations={organizations}
          onClose={newItem.close}
          afterSave={() => {
            newItem.close();
            retry();
            afterAdd?.();
          }}
        />
      )}
    </Card>
  );
});
