/*
 * Builds the actions that change a plan's status, and tells the client which of them the plan's
 * status and the user allow. `followUp` is the effect of all these actions: it stores the reason
 * for a cancellation, and cancels the coming shifts of a plan that is now cancelled or abandoned.
 * It reads the status from the plan, so it relies on the new status being set by then.
 */
import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { statusActions } from '@demo/engine/status-actions';
import type { PlanStatus } from '@records/plans/status/plan-statuses';
import {
  NEW_STATUSES,
  type NewStatus,
  newStatusOptionsOf,
  PLAN_TRANSITIONS,
} from '@records/plans/status/plan-transitions';
import { mayChange } from './plan-rights';

const REASON = 'job-production-plan-cancellation-reason-type';

/** The status that a plan gets when a change is undone. */
const RETURNS_TO: Partial<Record<NewStatus, PlanStatus>> = {
  unapproved: 'editing',
  unabandoned: 'editing',
  uncomplete: 'approved',
  uncancel: 'approved',
  unscrapped: 'approved',
};

export const planActions = statusActions({
  subject: 'job-production-plan',
  history: 'job-production-plan-status-changes',
  actions: Object.fromEntries(
    NEW_STATUSES.map((word) => {
      // An undoing word is not a status itself: `unapproved` leads to `editing`. A word that
      // `RETURNS_TO` lacks is the new status.
      const { action, from } = PLAN_TRANSITIONS[word];
      return [`${action}s`, { from, to: RETURNS_TO[word] ?? word, effect: followUp }];
    }),
  ),
});

export const planStatusMeta = resource('job-production-plans', {
  meta: {
    current_user_actions(plan, { user }) {
      const valid = newStatusOptionsOf(plan.text('status')).map(({ label }) => label);

      return Object.fromEntries(
        NEW_STATUSES.map((word) => [
          PLAN_TRANSITIONS[word].verb,
          { is_transition_valid: valid.includes(word), is_permitted: mayChange(plan, user) },
        ]),
      );
    },
  },
});

function followUp(plan: Row, action: Row): void {
  recordReason(plan, action);
  if (['cancelled', 'abandoned'].includes(plan.text('status'))) cancelShiftsAhead(plan);
}

export function cancelShiftsAhead(plan: Row): void {
  const { now } = plan.db.calendar;

  for (const shift of plan.many('job-schedule-shifts')) {
    // A shift that starts exactly now counts as begun. Skipped shifts keep their tender shifts as
    // they are, and an earlier cancellation keeps its time.
    if (shift.get('cancelled-at') || shift.text('start-at') <= now) continue;

    for (const row of [shift, ...shift.many('tender-job-schedule-shifts')]) row.set({ 'cancelled-at': now });
  }
}

/**
 * The reason goes on the last status change, so that row must exist before this runs.
 */
function recordReason(plan: Row, action: Row): void {
  if (action.has(REASON))
    plan
      .many('job-production-plan-status-changes')
      .at(-1)
      ?.set({ [REASON]: action.one(REASON) });
}
