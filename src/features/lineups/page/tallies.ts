import { groupToMap } from '@lib/lists/group-by';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import type { ViewPlan } from '@records/lineup-view/plan';
import type { ViewShift } from '@records/lineup-view/shift';

export type Counts = ReturnType<typeof countsOf>;

export function countsOf(shifts: readonly ViewShift[]) {
  const count = (test: (shift: ViewShift) => unknown) => shifts.filter(test).length;

  return {
    shiftCount: shifts.length,
    assignedCount: count((shift) => shift.trucker),
    dispatchCount: count((shift) => shift.lineupJobScheduleShift?.hasLineupDispatchShift),
    acceptanceCount: count((shift) => shift.isAccepted),
    rejectedCount: count((shift) => shift.isRejected),
    /** Includes shifts that their trucker has returned, and withdrawn offers. Rejected shifts are counted apart. */
    openCount: count((shift) => shift.needsTrucker && !shift.isRejected),
  };
}

/** The shifts that still need a truck. */
export function countedShiftsOf(plans: readonly ViewPlan[]): ViewShift[] {
  return plans.filter((plan) => !plan.isPlanCancelledOrAbandoned).flatMap((plan) => plan.liveShifts);
}

/** Counts the shifts of each trucker. Shifts without a trucker come first, because they are the work that is left. */
export function truckerTallies(shifts: readonly ViewShift[]) {
  const groups = groupToMap(shifts, (shift) => shift.trucker);

  const rows = [...groups].map(([trucker, group]) => ({
    trucker,
    ...countsOf(group),
    acknowledgementCount: trucker?.manageDriverAssignmentAcknowledgement
      ? group.filter((shift) => shift.hasAcknowledgement).length
      : 0,
  }));

  return sortBy(
    rows,
    (row) => (row.trucker ? 1 : 0),
    (row) => row.trucker?.companyName,
  );
}

/** Counts the shifts by the trailer class that is assigned to them. The requested class does not count. */
export function trailerClassificationTallies(shifts: readonly ViewShift[]) {
  const groups = groupToMap(shifts, (shift) => shift.lineupJobScheduleShift?.trailerClassification ?? null);

  const rows = [...groups].map(([trailerClassification, group]) => ({
    trailerClassification,
    ...countsOf(group),
    requestedCount: shifts.filter((shift) => (shift.trailerClassification ?? null) === trailerClassification)
      .length,
  }));

  return sortBy(
    rows,
    (row) => (row.trailerClassification ? 0 : 1),
    (row) => row.trailerClassification?.name,
  );
}

export function planTallies(plans: readonly ViewPlan[]) {
  const rows = plans.map((plan) => ({ plan, ...countsOf(countedShiftsOf([plan])) }));

  return sortByDescending(
    rows.filter((row) => row.shiftCount > 0),
    'shiftCount',
  );
}
