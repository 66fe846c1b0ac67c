import { useService } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import { useTask } from '@core/views/use-task';
import { tryDelete } from '@data/persistence/try-save';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { Btn } from '@ui/buttons/btn';
import { Confirm } from '@ui/overlays/confirm';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { type Praise, PraiseCard } from './praise-card';

interface Props {
  from: Loadable<Praise | null>;
  /** Called after a delete, even if the server has refused it. */
  onLeave: () => void;
}

export const PraisePage = observer(function PraisePage({ from, onLeave }: Props) {
  const confirm = useService(Confirm);

  const destroyTask = useTask({ policy: 'drop' }, function* (praise: Praise) {
    if (
      !(yield* confirm.ask({
        title: 'Delete this praise?',
        confirmLabel: 'Delete Praise',
        isDestructive: true,
      }))
    )
      return;

    yield* tryDelete(praise);
    onLeave();
  });

  return (
    <RecordPage
      from={from}
      title="Public Praise"
      icon="thumbs-up"
      width="narrow"
      header={(praise) => ({
        actions: praise.meta.current_user_can_destroy && (
          <Btn icon="trash-alt" onClick={() => destroyTask.start(praise)}>
            Delete
          </Btn>
        ),
      })}
    >
      {(praise) => (
        <>
          <PraiseCard praise={praise} />
          <CommentThread on={praise} />
          <FileAttachments of={praise} />
        </>
      )}
    </RecordPage>
  );
});
