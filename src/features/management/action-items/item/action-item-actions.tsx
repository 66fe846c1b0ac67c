import { Admission } from '@core/router/admission';
import { Router } from '@core/router/router';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { trySave } from '@data/persistence/try-save';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Confirm } from '@ui/overlays/confirm';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { SAVE_META } from '../form/action-item-editor';

interface Props {
  item: RecordOf<'action-item'>;
}

class Actions extends ViewState<Props> {
  readonly toggleCompletionTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { item } = this.props;
    const completedOn = item.completedOn ? null : this.use(DateTimeFormatter).readersToday();

    yield* trySave(
      item,
      { completedOn },
      {
        meta: SAVE_META,
        // A colleague may have done the same meanwhile. After a refusal, the second press would undo both.
        overrulesOthers: true,
        successMessage: `Marked as ${completedOn ? 'complete' : 'open'}`,
      },
    );
  });

  /** Deletes the item. The server keeps it, but the lists leave it out. */
  readonly destroyActionItemTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { item } = this.props;
    const question = {
      title: 'Delete this action item?',
      confirmLabel: 'Delete Action Item',
      isDestructive: true,
    };

    if (!(yield* this.use(Confirm).ask(question))) return;
    if (!(yield* trySave(item, { deletedAt: this.use(Clock).now() }))) return;

    this.use(FlashMessages).info('Action item was deleted');

    const { listLink } = item;
    if (!listLink?.to) return;
    if (this.use(Admission).isOpen(listLink)) this.use(Router).replaceWith(listLink.to, listLink);
    else this.use(Router).replaceWith('browse');
  });
}

export const ActionItemActions = observer(function ActionItemActions({ item }: Props) {
  const { toggleCompletionTask, destroyActionItemTask } = useViewState(Actions, { item });
  if (item.isActionItemDeleted) return null;

  return (
    <>
      <BtnLinkTo to="~action-items.show.edit" icon="edit">
        Edit
      </BtnLinkTo>
      <Btn
        variant={item.completedOn ? 'secondary' : 'primary'}
        icon={item.completedOn ? 'undo' : 'check'}
        isPending={toggleCompletionTask.isRunning}
        onClick={toggleCompletionTask.start}
      >
        {item.completedOn ? 'Reopen' : 'Mark Complete'}
      </Btn>
      <Menu trigger={<Btn icon="ellipsis-h" aria-label="More actions" tooltip="" />}>
        <MenuItem icon="trash-alt" isDestructive onClick={destroyActionItemTask.start}>
          Delete
        </MenuItem>
      </Menu>
    </>
  );
});
