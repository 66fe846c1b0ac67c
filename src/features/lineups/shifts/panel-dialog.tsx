import { MoveTrucksFromPlanDialog } from '@features/lineups/truck-moves/truck-moves-dialog';
import { ShiftFormDialog } from '@features/shifts/editing/shift-form-dialog';
import { observer } from 'mobx-react-lite';
import { AssignDriverDialog } from './assigning/assign-driver-dialog';
import { MoveDriverOntoShiftDialog, MoveDriversDialog } from './assigning/move-drivers-dialog';
import { ShiftAssignmentDialog } from './assigning/shift-assignment-dialog';
import { WorkingShiftChoice } from './assigning/working-shift-choice';
import { ShiftCancellationDialog } from './cancelling/shift-cancellation-dialog';
import { ExpectationsDialog } from './details/expectations-dialog';
import { LegendDialog } from './details/legend-dialog';
import { PlanDispatchesDialog } from './details/plan-dispatches-dialog';
import { ShiftDetailsDialog } from './details/shift-details-dialog';
import type { PlanShiftsPanelState } from './plan-shifts-panel-state';

export const PanelDialog = observer(function PanelDialog({ panel }: { panel: PlanShiftsPanelState }) {
  const { dialog, lineup, closeDialog: onClose } = panel;
  if (!dialog || !lineup) return null;

  const shiftForm = { planId: panel.plan.id, afterSave: panel.props.refreshPlan, onClose };

  switch (dialog.kind) {
    case 'add':
      return <ShiftFormDialog {...shiftForm} isCreating />;
    case 'edit':
      return <ShiftFormDialog {...shiftForm} isCreating={false} jobScheduleShiftId={dialog.shift.id} />;
    case 'assign':
      return <ShiftAssignmentDialog panel={panel} lineup={lineup} shifts={dialog.shifts} />;
    case 'expectations':
      return <ExpectationsDialog panel={panel} shifts={dialog.shifts} />;
    case 'move-drivers':
      return <MoveDriversDialog panel={panel} lineup={lineup} />;
    case 'move-trucks':
      return (
        <MoveTrucksFromPlanDialog
          plan={panel.plan}
          branchId={panel.props.branchId}
          afterMove={panel.props.refreshOtherPlan}
          onClose={panel.finish}
        />
      );
    case 'dispatches':
      return <PlanDispatchesDialog panel={panel} lineup={lineup} />;
    case 'legend':
      return <LegendDialog onClose={onClose} />;
    case 'details':
      return <ShiftDetailsDialog shift={dialog.shift} onClose={onClose} />;
    case 'move-driver':
      return <MoveDriverOntoShiftDialog panel={panel} lineup={lineup} shift={dialog.shift} />;
    case 'cancel':
      return <ShiftCancellationDialog panel={panel} listed={dialog.shift} />;
    default: {
      const { acceptedBrokerTenderJobScheduleShiftId: workingShiftId, lineupJobScheduleShift } = dialog.shift;
      if (workingShiftId) return <WorkingShiftChoice panel={panel} kind={dialog.kind} id={workingShiftId} />;

      return (
        lineupJobScheduleShift && (
          <AssignDriverDialog panel={panel} shift={dialog.shift} lineupShift={lineupJobScheduleShift} />
        )
      );
    }
  }
});
