import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { tryDelete, trySave } from '@data/persistence/try-save';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';

interface Audit extends BaseModel {
  currentUserCanDestroy: Maybe<boolean>;
  user: Maybe<{ name: Maybe<string> }>;
  note: Maybe<string>;
}

interface Props {
  timeCardId: string;
  /** The card's audit, or a light copy of it. */
  audit: Maybe<Audit>;
  afterChange: () => void;
}

/** Marks a card's approval as checked by the user, or takes the mark back. Asks first if a note would be deleted with it. */
export const AuditToggle = observer(function AuditToggle({ timeCardId, audit, afterChange }: Props) {
  const store = useService(Store);
  const confirm = useService(Confirm);
  const { userId } = useService(SessionUser);

  const toggleTask = useTask({ policy: 'drop' }, function* (): Flow {
    if (audit?.note) {
      const question = {
        title: 'Delete this audit?',
        message: `Its note is deleted, too: ${audit.note}`,
        confirmLabel: 'Delete Audit',
        isDestructive: true,
      };
      if (!(yield* confirm.ask(question))) return;
    }

    const isDone = yield* audit
      ? tryDelete(audit)
      : trySave(store.create('time-card-approval-audit', { timeCardId, userId }));
    if (isDone) afterChange();
  });

  return (
    <BtnToggle
      size="xs"
      icon="clipboard-check"
      activeColor="green"
      activeTitle={audit?.user?.name ?? 'Audited'}
      isActive={Boolean(audit)}
      isDisabled={Boolean(audit && !audit.currentUserCanDestroy)}
      isPending={toggleTask.isRunning}
      onClick={() => toggleTask.start()}
    >
      Audit
    </BtnToggle>
  );
});
