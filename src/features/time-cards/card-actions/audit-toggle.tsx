import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { tryDelete, trySave } from '@data/persistence/try-save';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { observer } from 'mobx-react-lite';

interface Props {
  timeCardId: string;
  /** The card's audit, or a light copy of it. */
  audit: Maybe<BaseModel & { currentUserCanDestroy: Maybe<boolean>; user: Maybe<{ name: Maybe<string> }> }>;
  afterChange: () => void;
}

/** Marks a card's approval as checked by the user, or takes the mark back. */
export const AuditToggle = observer(function AuditToggle({ timeCardId, audit, afterChange }: Props) {
  const store = useService(Store);
  const { userId } = useService(SessionUser);

  const toggleTask = useTask({ policy: 'drop' }, function* (): Flow {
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
