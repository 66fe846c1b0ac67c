import type { Flow } from '@core/tasks/run';
import type { Shift } from '@features/shifts/frame/shift';
import { SessionUser } from '@session/user/session-user';

export const PRE_APPROVE_RIGHT = 'can_current_user_pre_approve_time_card';

export function* canPreApproveTimeCard(shift: Shift): Flow<boolean> {
  if (shift.meta[PRE_APPROVE_RIGHT] === undefined)
    yield* shift.reload({ meta: { tender_job_schedule_shift: PRE_APPROVE_RIGHT } });

  return shift.canCurrentUserPreApproveTimeCard;
}

/** Decides by the user's membership of the customer in view. */
export function* canDestroyPreApproval(shift: Shift): Flow<boolean> {
  const { isAdmin, isManagerMemberOfCustomer, isOperationsMemberOfCustomer, userId } = shift.use(SessionUser);

  yield* shift.load('timeCards');
  if (shift.hasApprovedTimeCards) return false;
  if (isAdmin || isManagerMemberOfCustomer) return true;
  if (!isOperationsMemberOfCustomer) return false;

  const planned = yield* shift.load('jobScheduleShift');
  const job = planned && (yield* planned.load('job'));
  const plan = job && (yield* job.load('jobProductionPlan'));
  if (!plan) return false;
  if (plan.createdById === userId) return true;

  const approvers = yield* plan.load('jobProductionPlanTimeCardApprovers', { include: 'user' });

  return approvers.some((approver) => approver.userId === userId);
}
