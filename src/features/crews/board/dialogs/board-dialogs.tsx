import { useTask } from '@core/views/use-task';
import type { CrewPlan } from '@features/crews/navigation/plan-choices';
import { CrewPlanDialog } from '@features/plan-editing/quick-form/crew-plan-dialog';
import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { observer } from 'mobx-react-lite';
import type { CrewBoardDialog } from '../board';
import { useCrewBoard } from '../board-context';
import { type BoardRow, isCrewRow, kindOf } from '../rows/row-rules';
import { ClonePlanDialog } from './clone-plan-dialog';
import { PlanMover } from './plan-mover';

interface Closable {
  onClose: () => void;
}

export function BoardDialogs({ dialog, onClose }: Closable & { dialog: CrewBoardDialog }) {
  if (dialog.kind === 'move-plan') return <PlanMover {...dialog} onClose={onClose} />;
  if (dialog.kind === 'copy-plan') return <ClonePlanDialog plan={dialog.plan} onClose={onClose} />;

  return <NewPlan {...dialog} onClose={onClose} />;
}

/** A plan that is added in a laborer's cell has the laborer on its crew. */
const NewPlan = observer(function NewPlan({
  day,
  row,
  onClose,
}: Closable & { day: Day; row: Maybe<BoardRow> }) {
  const { customerIds, plans, reload } = useCrewBoard();
  const [onlyCustomerId] = customerIds.length === 1 ? customerIds : [];
  const laborer = isCrewRow(row) && row.crewType === 'labor' ? row : null;

  const showTask = useTask(function* (plan: Pick<CrewPlan, 'id'>) {
    onClose();
    yield* plans.reloadPlans([plan.id]);
  });

  // The plan may exist although its laborer was refused.
  function giveUp() {
    onClose();
    reload();
  }

  return (
    <CrewPlanDialog
      customerId={isCrewRow(row) ? row.organizationId : onlyCustomerId}
      startOn={day}
      projectId={row && kindOf(row) === 'project' ? row.id : undefined}
      resourceId={laborer?.id}
      resourceClassificationId={laborer?.classificationId ?? undefined}
      afterSave={showTask.start}
      onCancel={giveUp}
    />
  );
});
