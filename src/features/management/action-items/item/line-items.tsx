import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { memberChoices } from '@features/management/assignees/member-options';
import { sortBy } from '@lib/lists/sort-by';
import { Card, CardBody } from '@ui/cards/card';
import { Checkbox } from '@ui/inputs/checkbox';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Confirm } from '@ui/overlays/confirm';
import { MenuItem } from '@ui/overlays/menu';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { LineItemForm } from './line-item-form';

interface Props {
  item: RecordOf<'action-item'>;
}

/** Lists the steps of an action item. */
export const LineItems = observer(function LineItems({ item }: Props) {
  const lines = sortBy(
    item.actionItemLineItems.filter((line) => !line.isNew),
    (line) => line.createdAt?.getTime(),
  );
  if (lines.length === 0 && !item.isEditable) return null;

  const doneCount = lines.filter((line) => line.isCompleted).length;

  return (
    <Card
      title="Line Items"
      icon="list-check"
      actions={
        lines.length > 0 && (
          <span className="text-sm text-ink-muted">
            {doneCount} of {lines.length} done
          </span>
        )
      }
    >
      {lines.length > 0 && (
        <List aria-label="Line items" size="xs">
          {lines.map((line) => (
            <LineItem key={line.id} item={item} line={line} />
          ))}
        </List>
      )}
      {item.isEditable && (
        <CardBody className="print:hidden">
          <LineItemForm item={item} />
        </CardBody>
      )}
    </Card>
  );
});

const LineItem = observer(function LineItem({
  item,
  line,
}: Props & { line: RecordOf<'action-item-line-item'> }) {
  const confirm = useService(Confirm);
  const [isEditing, setEditing] = useState(false);

  const assignTask = useTask(function* (responsiblePersonId: string | null) {
    yield* trySave(line, { responsiblePersonId }, { include: 'responsible-person' });
  });

  const deleteTask = useTask(function* () {
    const question = {
      title: 'Delete this line item?',
      confirmLabel: 'Delete Line Item',
      isDestructive: true,
    };
    if (yield* confirm.ask(question)) yield* tryDelete(line);
  });

  if (isEditing) {
    return (
      <li className="px-gutter py-2">
        <LineItemForm item={item} lineItem={line} onDone={() => setEditing(false)} />
      </li>
    );
  }

  const assignee = (
    <Select<string>
      label={`Responsible for ${line.title ?? 'the step'}`}
      isLabelHidden
      size="sm"
      className="w-44"
      options={memberChoices(item.teamMemberOptions)}
      value={line.responsiblePersonId}
      selectedLabel={line.responsiblePerson?.name}
      blankLabel="Anyone"
      isClearable
      onChange={assignTask.start}
    />
  );

  return (
    <ListItem
      leading={
        <Checkbox
          label={line.title ?? 'Done'}
          isLabelHidden
          value={line.isCompleted}
          isDisabled={!item.isEditable}
          onChange={() => line.toggleStatus.start()}
        />
      }
      title={
        <span className={line.isCompleted ? 'font-normal text-ink-muted line-through' : 'font-normal'}>
          {line.title}
        </span>
      }
      aside={!item.isEditable && line.responsiblePerson?.name}
      actions={item.isEditable && assignee}
      menu={
        item.isEditable && (
          <>
            <MenuItem icon="edit" onClick={() => setEditing(true)}>
              Edit
            </MenuItem>
            <MenuItem icon="trash-alt" isDestructive onClick={deleteTask.start}>
              Delete
            </MenuItem>
          </>
        )
      }
    />
  );
});
