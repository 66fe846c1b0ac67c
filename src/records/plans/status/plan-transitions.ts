import type { Maybe } from '@lib/values/presence';
import type { PlanStatus } from './plan-statuses';

/** The changes of a plan's status. After a change that begins with "un", the server chooses the new status. */
export const PLAN_TRANSITIONS = {
  submitted: { verb: 'submit', action: 'job-production-plan-submission', from: ['editing', 'rejected'] },
  approved: { verb: 'approve', action: 'job-production-plan-approval', from: ['submitted'] },
  rejected: { verb: 'reject', action: 'job-production-plan-rejection', from: ['submitted'] },
  complete: { verb: 'complete', action: 'job-production-plan-completion', from: ['approved'] },
  unapproved: { verb: 'unapprove', action: 'job-production-plan-unapproval', from: ['approved'] },
  cancelled: { verb: 'cancel', action: 'job-production-plan-cancellation', from: ['approved'] },
  scrapped: { verb: 'scrap', action: 'job-production-plan-scrappage', from: ['approved'] },
  abandoned: {
    verb: 'abandon',
    action: 'job-production-plan-abandonment',
    from: ['editing', 'submitted', 'rejected'],
  },
  uncomplete: { verb: 'uncomplete', action: 'job-production-plan-uncompletion', from: ['complete'] },
  uncancel: { verb: 'uncancel', action: 'job-production-plan-uncancellation', from: ['cancelled'] },
  unscrapped: { verb: 'unscrap', action: 'job-production-plan-unscrappage', from: ['scrapped'] },
  unabandoned: { verb: 'unabandon', action: 'job-production-plan-unabandonment', from: ['abandoned'] },
} as const satisfies Record<string, { verb: string; action: string; from: readonly PlanStatus[] }>;

export type NewStatus = keyof typeof PLAN_TRANSITIONS;
export type PlanActionVerb = (typeof PLAN_TRANSITIONS)[NewStatus]['verb'];

export interface StatusOption {
  readonly label: NewStatus;
}

export const NEW_STATUSES = Object.keys(PLAN_TRANSITIONS) as NewStatus[];

export function newStatusOptionsOf(status: Maybe<string>): StatusOption[] {
  return NEW_STATUSES.filter((word) => PLAN_TRANSITIONS[word].from.some((from) => from === status)).map(
    (label) => ({ label }),
  );
}
