import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { useNewRecord } from '@data/persistence/use-new-record';
import { NewActionItemDialog } from '@features/management/action-items/form/new-action-item-dialog';
import { ActionItemListItem } from '@features/management/action-items/lists/action-item-list-item';
import type { RootCauseBranch } from '@records/incidents/root-cause-tree';
import { Btn } from '@ui/buttons/btn';
import { Checkbox } from '@ui/inputs/checkbox';
import { List } from '@ui/lists/list';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { useScrollIntoView } from '@ui/scrolling/use-scroll-into-view';
import { observer } from 'mobx-react-lite';
import { RootCauseActions } from './root-cause-actions';
import { RootCauseForm } from './root-cause-form';

interface Props {
  incident: RecordOf<'incident'>;
  branch: RootCauseBranch;
  /** The id of the cause that was just added. The tree scrolls to it. */
  addedId: string | undefined;
  onAdded: (id: string) => void;
}

/**
 * A root cause with its action items, and the causes beneath it. The inner function needs a name of its own. Otherwise, nested
 * rows would call that function itself, and would not redraw.
 */
export const RootCauseRow = observer(function ObservedRow(props: Props) {
  const { incident, branch, addedId, onAdded } = props;
  const { cause, children } = branch;
  const actions = useViewState(RootCauseActions, { incident, cause });
  const newItem = useNewRecord('action-item');
  const ref = useScrollIntoView<HTMLLIElement>({ when: cause.id === addedId, unlessInView: true });

  const { organizations } = actions;
  const stopEditing = () => (actions.isEditing = false);
  const stopAsking = () => (actions.isAskingWhy = false);
  const [organization] = organizations;
  const actionItems = cause.actionItems.filter((item) => !item.isNew);

  function addActionItem() {
    newItem.open({
      responsibleOrganizationModelName: organization?.type ?? null,
      responsibleOrganizationId: organization?.id ?? null,
      source: incident,
      rootCause: cause,
    });
  }

  function afterAddingActionItem() {
    newItem.close();
    actions.afterSaveActionItemTask.start();
  }

  function afterAdding({ id }: RecordOf<'root-cause'>) {
    stopAsking();
    onAdded(id);
  }

  return (
    <li ref={ref} aria-label={cause.title ?? undefined} className="grid grid-cols-1 gap-2">
      {actions.isEditing ? (
        <RootCauseForm incident={incident} cause={cause} afterSave={stopEditing} onCancel={stopEditing} />
      ) : (
        <div className="flex flex-wrap items-baseline gap-x-3 gap-y-1">
          <div className="min-w-0 grow basis-48 wrap-anywhere">
            <p className="font-medium">{cause.title}</p>
            <p className="whitespace-pre-line text-ink-muted">{cause.description}</p>
          </div>
          <div className="flex items-center gap-2">
            <Checkbox
              label="Triaged"
              value={cause.isTriaged}
              isDisabled={!incident.isEditable}
              onChange={() => actions.toggleTriagedTask.start()}
            />
            {incident.isEditable && <CauseButtons actions={actions} onAddActionItem={addActionItem} />}
          </div>
        </div>
      )}

      {actionItems.length > 0 && (
        <List aria-label="Action items" size="xs" isInset>
          {actionItems.map((item) => (
            <ActionItemListItem key={item.id} item={item} />
          ))}
        </List>
      )}

      {(children.length > 0 || actions.isAskingWhy) && (
        <ul className="grid grid-cols-1 gap-3 border-l-2 pl-4">
          {children.map((child) => (
            <RootCauseRow key={child.cause.id} {...props} branch={child} />
          ))}
          {actions.isAskingWhy && (
            <li>
              <RootCauseForm
                incident={incident}
                parent={cause}
                afterSave={afterAdding}
                onCancel={stopAsking}
              />
            </li>
          )}
        </ul>
      )}

      {newItem.record && (
        <NewActionItemDialog
          item={newItem.record}
          organizations={organizations}
          afterSave={afterAddingActionItem}
          onClose={newItem.close}
        />
      )}
    </li>
  );
});

const CauseButtons = observer(function CauseButtons({
  actions,
  onAddActionItem,
}: {
  actions: RootCauseActions;
  onAddActionItem: () => void;
}) {
  return (
    <>
      <Btn size="sm" onClick={() => (actions.isAskingWhy = true)}>
        Ask Why
      </Btn>
      <Menu aria-label="Actions for this cause">
        <MenuItem
          icon="action-item"
          isDisabled={actions.organizations.length === 0}
          onClick={onAddActionItem}
        >
          Add Action Item
        </MenuItem>
        <MenuItem icon="edit" onClick={() => (actions.isEditing = true)}>
          Edit
        </MenuItem>
        <MenuItem icon="trash-alt" isDestructive onClick={actions.deleteTask.start}>
          Delete
        </MenuItem>
      </Menu>
    </>
  );
});
