import { refusal } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { BulkRun } from '@data/persistence/bulk-run';
import { Store } from '@data/store/store';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { PlanStatusForm } from '@features/plans/status/plan-status-form';
import { statusAction } from '@lib/labels/status-labels';
import { countOf } from '@lib/text/pluralize';
import { NEW_STATUSES, newStatusOptionsOf, type NewStatus } from '@records/plans/status/plan-transitions';
import { SessionUser } from '@session/user/session-user';
import { followUp } from '@ui/forms/follow-up';
import { Dialog } from '@ui/overlays/dialog';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useCrewBoard } from '../board-context';

interface Props {
  plans: readonly CrewPlan[];
  onClose: () => void;
}

/** First the user chooses a status that at least one of the plans can take. Then a second dialog changes those plans. */
export const StatusChange = observer(function StatusChange({ plans, onClose }: Props) {
  const { isMemberOfBranch } = useService(SessionUser);
  const [newStatus, setNewStatus] = useState<NewStatus | null>(null);

  // A customer's managers cannot take back a completion.
  const allowed = NEW_STATUSES.filter((word) => isMemberOfBranch || word !== 'uncomplete');
  const words = allowed.flatMap((word) => {
    const count = plans.filter(({ status }) => canTake(status, word)).length;
    return count > 0 ? [{ value: word, label: statusAction(word), description: countOf(count, 'plan') }] : [];
  });
  if (newStatus) return <ChangeAll {...{ plans, newStatus, onClose }} />;

  return (
    <Dialog title="Change Status" size="sm" onClose={onClose}>
      {words.length > 0 ? (
        <Select<NewStatus> label="What to do" options={words} value={newStatus} onChange={setNewStatus} />
      ) : (
        <EmptyState isCompact title="No change of status is possible for these plans" />
      )}
    </Dialog>
  );
});

function canTake(status: CrewPlan['status'], word: NewStatus): boolean {
  return newStatusOptionsOf(status).some(({ label }) => label === word);
}

export const ChangeAll = observer(function ChangeAll({
  plans,
  newStatus,
  onClose,
}: Props & { newStatus: NewStatus }) {
  const store = useService(Store);
  const board = useCrewBoard();

  // After a refusal, the next try leaves out the plans that have the new status by now.
  const open = plans.filter(({ status }) => canTake(status, newStatus));

  return (
    <PlanStatusForm
      plans={open}
      newStatus={newStatus}
      change={function* (change): Flow {
        const run = new BulkRun<CrewPlan>(store);

        yield* run.change(open, function* ({ id, status }) {
          const plan = yield* store.find('job-production-plan', id, { reload: true });
          if (plan.status !== status) throw refusal(`The plan is now ${plan.status ?? 'in another status'}.`);

          yield* plan.changeStatusTask.perform(change);
        });
        yield* followUp(board, () => board.plans.reloadPlans(open.map(({ id }) => id)));
        run.throwRefusals(({ label }) => label);
      }}
      onClose={onClose}
    />
  );
});
