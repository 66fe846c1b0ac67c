import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { useViewState } from '@core/views/use-view-state';
import { Store } from '@data/store/store';
import { CrewPlanDialog } from '@features/plan-editing/quick-form/crew-plan-dialog';
import { QuickEditDialog } from '@features/plan-editing/quick-form/quick-edit-dialog';
import { DayChoice } from '@features/plans/duplication/day-choice';
import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import { ScheduleChangeDialog } from '@features/plans/schedule-change/schedule-change-dialog';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { countOf } from '@lib/text/pluralize';
import { DayCalendar } from '@ui/dates/day-calendar';
import { ServerErrors } from '@ui/errors/server-errors';
import { Checkbox } from '@ui/inputs/checkbox';
import { Dialog } from '@ui/overlays/dialog';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import type { BoardDialog } from './board';
import { useBoard } from './board-context';
import { CopyToDaysDialog } from './copies/copy-to-days-dialog';
import { LineupDuplication } from './copies/lineup-duplication';
import { NewLineupForm } from './lineups/new-lineup-form';
import type { BoardPlan } from './records/schedule';

interface Closable {
  onClose: () => void;
}

/** The dialogs of the board. They can do everything that dragging can, for users who cannot drag or cannot see the board. */
export function BoardDialogs({ dialog, onClose }: Closable & { dialog: BoardDialog }) {
  if (dialog.kind === 'move-plan') return <MovePlan plan={dialog.plan} onClose={onClose} />;
  if (dialog.kind === 'change-schedule') return <ChangeSchedule planId={dialog.planId} onClose={onClose} />;
  if (dialog.kind === 'quick-edit') return <QuickEdit plan={dialog.plan} onClose={onClose} />;
  if (dialog.kind === 'copy-plan') return <CopyPlan plan={dialog.plan} onClose={onClose} />;
  if (dialog.kind === 'copy-plans') return <CopyPlans planIds={dialog.planIds} onClose={onClose} />;
  if (dialog.kind === 'copy-lineup') return <CopyLineup lineup={dialog.lineup} onClose={onClose} />;
  if (dialog.kind === 'new-plan') return <NewPlan day={dialog.day} onClose={onClose} />;

  return <NewLineupForm day={dialog.day} onClose={onClose} />;
}

function PickDay(
  props: Closable & { title: string; value?: Day | null; onPick: (day: Day) => void; children?: ReactNode },
) {
  const { title, value, onPick, onClose, children } = props;

  function pick(day: Day) {
    onClose();
    onPick(day);
  }

  return (
    <Dialog title={title} size="sm" isDismissable onClose={onClose}>
      <div className="flex flex-col items-center gap-3">
        {children}
        <DayCalendar label="Day" takesFocus value={value} onChange={pick} />
      </div>
    </Dialog>
  );
}

const MovePlan = observer(function MovePlan({ plan, onClose }: Closable & { plan: BoardPlan }) {
  const { moves } = useBoard();

  return (
    <PickDay
      title={`Move ${plan.label} to`}
      value={plan.startOn}
      onPick={(day) => moves.movePlanTask.start(plan, day)}
      onClose={onClose}
    />
  );
});

const ChangeSchedule = observer(function ChangeSchedule({ planId, onClose }: Closable & { planId: string }) {
  const { moves } = useBoard();
  const store = useService(Store);

  const load = useComputedTask(planId, () => store.find('job-production-plan', planId, { reload: true }));

  if (load.value) {
    return (
      <ScheduleChangeDialog plan={load.value} afterChange={moves.afterChangeTask.start} onClose={onClose} />
    );
  }
  if (load.isLoading) return null;

  return (
    <Dialog title="Change Schedule" size="sm" isDismissable onClose={onClose}>
      <FailedPart from={load} />
    </Dialog>
  );
});

const QuickEdit = observer(function QuickEdit({ plan, onClose }: Closable & { plan: BoardPlan }) {
  const { moves } = useBoard();

  function close() {
    moves.afterChangeTask.start(plan);
    onClose();
  }

  return <QuickEditDialog planId={plan.id} afterSave={close} onCancel={close} />;
});

const NewPlan = observer(function NewPlan({ day, onClose }: Closable & { day: Day }) {
  const { moves, owner } = useBoard();

  function show(plan: { id: string }) {
    moves.afterChangeTask.start(plan);
    onClose();
  }

  return (
    <CrewPlanDialog
      customerId={owner.organizationModelName === 'customer' ? owner.organizationId : null}
      startOn={day}
      afterSave={show}
      onCancel={onClose}
    />
  );
});

function CopyPlans({ planIds, onClose }: Closable & { planIds: readonly string[] }) {
  const { copies } = useBoard();
  const [isOntoLineup, setOntoLineup] = useState(false);

  function copy(day: Day) {
    if (isOntoLineup) copies.onDropDuplicateAndAddToLineupTask.start(null, planIds, day);
    else copies.duplicateMultiPlansToDayTask.start(planIds, day);
  }

  return (
    <PickDay title={`Copy ${countOf(planIds.length, 'plan')} to`} onPick={copy} onClose={onClose}>
      <Checkbox label="Put the copies on a new lineup" value={isOntoLineup} onChange={setOntoLineup} />
    </PickDay>
  );
}

const CopyPlan = observer(function CopyPlan({ plan, onClose }: Closable & { plan: BoardPlan }) {
  const { copies } = useBoard();
  const choice = useViewState(DayChoice, {});

  const copyTask = useTask(function* (days: Day[]) {
    const refusedDays = yield* copies.duplicateMultiPlanTask.perform(plan.id, days);

    if (refusedDays.length > 0) choice.setSelectedDays(refusedDays);
    else onClose();
  });

  return (
    <CopyToDaysDialog
      title="Copy Plan"
      description={plan.label}
      job={plan}
      {...{ choice, copyTask, onClose }}
    />
  );
});

const CopyLineup = observer(function CopyLineup({ lineup, onClose }: Closable & { lineup: ListedLineup }) {
  const board = useBoard();
  const choice = useViewState(DayChoice, {});
  const duplication = useViewState(LineupDuplication, {
    lineup,
    board,
    afterSave: onClose,
    onRefused: choice.setSelectedDays,
  });

  return (
    <CopyToDaysDialog
      title="Copy Lineup"
      description={`${lineup.name || 'The lineup'}, with its ${board.plans.isBulkChanging ? 'selected ' : ''}plans`}
      copyTask={duplication.duplicateLineupWithPlansTask}
      {...{ choice, onClose }}
    >
      {duplication.failedCopies.map(({ day, duplicationServerErrors }) => (
        <ServerErrors key={day} heading={formatDay(day, 'dddd, MMM D')} errors={duplicationServerErrors} />
      ))}
    </CopyToDaysDialog>
  );
});
