import type { Owner } from '@core/services/owner';
import { isBefore } from '@lib/dates/compare-dates';
import { joinPresent } from '@lib/text/join';
import { Clock } from '@platform/clock/clock';
import { expectedStartAt, type StartingPlan } from '@records/plans/plan-start';
import { SessionUser } from '@session/user/session-user';

/** Says what happens if these plans are completed now, although one of them has not begun. Blank if all have begun. */
export function warningOfEarlyCompletion(owner: Pick<Owner, 'use'>, plans: readonly StartingPlan[]): string {
  const now = owner.use(Clock).now();
  if (!plans.some((plan) => isBefore(now, expectedStartAt(plan)))) return '';

  const { isMemberOfBranch } = owner.use(SessionUser);

  return joinPresent([
    'Drivers of a job that has not begun will read that it is complete.',
    !isMemberOfBranch && 'Only the branch can take that back.',
  ]);
}
