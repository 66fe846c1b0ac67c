import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { shiftOn, SIDES } from './pricing';
import { managesAny } from './reviewers';

const shiftDayOf = (card: Row) =>
  card.db.calendar.dayOf(card.one('tender-job-schedule-shift')?.text('start-at') ?? '');
const approvalsOf = (card: Row) =>
  card.many('time-card-status-changes').filter((change) => change.text('status') === 'approved');

export const cardListFilters = resource('time-cards', {
  filters: {
    'shift-date-min': (card, { text }) => shiftDayOf(card) >= text,
    'shift-date-max': (card, { text }) => shiftDayOf(card) <= text,
    'approved-by': (card, { names }) => approvalsOf(card).some((change) => names(change.one('changed-by'))),
    'approval-count-min': (card, { text }) => approvalsOf(card).length >= Number(text),
  },
});

export const timeChangeFilters = resource('time-card-time-changes', {
  filters: { broker: 'time-card.broker', 'time-card-status': 'time-card.status' },
});

/** Whether the user is named on the plan, or manages its customer. */
function hasStake(plan: Row, user: Row): boolean {
  const named = [
    'planner',
    'project-manager',
    'created-by',
    'assigned-laborers.user',
    'job-production-plan-subscriptions.user',
    'job-production-plan-time-card-approvers.user',
  ];

  return (
    named.some((path) => plan.many(path).includes(user)) ||
    managesAny(user, [...plan.many('broker'), ...plan.many('customer')])
  );
}

export const planStakes = resource('job-production-plans', {
  filters: {
    'user-has-stake'(plan, { text }) {
      const user = plan.db.find('users', text);

      return user !== undefined && hasStake(plan, user);
    },
  },
  meta: { current_user_has_stake: (plan, { user }) => hasStake(plan, user) },
});

export const invoicesOfTenders = resource('invoices', {
  filters: {
    tender: (invoice, { names }) =>
      names(
        invoice
          .many('time-cards')
          .flatMap((card) => SIDES.flatMap((side) => shiftOn(card, side)?.many('tender') ?? [])),
      ),
  },
});
