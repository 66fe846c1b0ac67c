import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { CrewPlanDialog } from '@features/plan-editing/quick-form/crew-plan-dialog';
import { ScheduleChangeDialog } from '@features/plans/schedule-change/schedule-change-dialog';
import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { CrewBoardDialog } from '../board';
import { useCrewBoard } from '../board-context';
import { AssignResourceForm } from '../bulk/assign-resource-form';
import { ScheduleChanges } from '../bulk/schedule-changes';
import { ChangeAll } from '../bulk/status-change';
import { type BoardRow, isCrewRow, isProjectRow } from '../rows/row-rules';
import { ClonePlanDialog } from './clone-plan-dialog';
import { PlanDetails } from './plan-details';
import { PlanMover } from './plan-mover';

interface Closable {
  onClose: () => void;
}

export function BoardDialogs({ dialog, onClose }: Closable & { dialog: CrewBoardDialog }) {
  if (dialog.kind === 'new-plan') return <NewPlan {...dialog} onClose={onClose} />;

  const { kind, plan } = dialog;
  if (kind === 'move-plan') return <PlanMover {...dialog} onClose={onClose} />;
  if (kind === 'copy-plan') return <ClonePlanDialog plan={plan} onClose={onClose} />;
  if (kind === 'assign') return <AssignResourceForm plans={[plan]} onClose={onClose} />;
  if (kind === 'schedule-changes') return <ScheduleChanges plans={[plan]} onClose={onClose} />;

  if (kind === 'reschedule') return <Reschedule plan={plan} onClose={onClose} />;

  return kind === 'details' ? (
    <PlanDetails plan={plan} onClose={onClose} />
  ) : (
    <ChangeAll plans={[plan]} newStatus="abandoned" onClose={onClose} />
  );
}

const Reschedule = observer(function Reschedule({ plan, onClose }: Closable & { plan: CrewPlan }) {
  const { plans } = useCrewBoard();
  const store = useService(Store);

  const load = useComputedTask(plan.id, (id) => store.find('job-production-plan', id, { reload: true }));
  if (load.value)
    return (
      <ScheduleChangeDialog
        plan={load.value}
        afterChange={() => plans.reloadTask.start([plan.id])}
        onClose={onClose}
      />
    );

  return (
    <Dialog title="Change Schedule" size="sm" isDismissable onClose={onClose}>
      <Loaded from={load}>{() => null}</Loaded>
    </Dialog>
  );
});

/** Adds a plan. If the user started in the cell of a laborer or a machine, they join its crew. */
const NewPlan = observer(function NewPlan({
  day,
  row,
  onClose,
}: Closable & { day: Day; row: Maybe<BoardRow> }) {
  const { customerIds, plans, projects, reload } = useCrewBoard();
  const flashMessages = useService(FlashMessages);
  const [onlyCustomerId] = customerIds.length === 1 ? customerIds : [];
  const crew = isCrewRow(row) ? row : null;

  function show(plan: Pick<CrewPlan, 'id'>) {
    onClose();
    plans.reloadTask.start([plan.id]);
    projects.reload();
    // A filter or a board of machines may leave out the new plan. Without this notice, the user might make another.
    flashMessages.success('Plan created');
  }

  // The plan may have been saved although its laborer or machine was refused, so the board reloads.
  function giveUp() {
    onClose();
    reload();
  }

  return (
    <CrewPlanDialog
      customerId={crew ? crew.organizationId : onlyCustomerId}
      startOn={day}
      projectId={row && !isCrewRow(row) && isProjectRow(row) ? row.id : undefined}
      resourceId={crew?.id}
      resourceClassificationId={crew?.classificationId ?? undefined}
      crewType={crew?.crewType}
      afterSave={show}
      onCancel={giveUp}
    />
  );
});
