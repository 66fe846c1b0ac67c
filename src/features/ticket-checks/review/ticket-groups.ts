import { addDays, type Day, validDay } from '@lib/dates/day';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { isUserSourced } from './listed-ticket';

export interface Group {
  value: string;
  label: string;
  filterValue: string;
  includes: (ticket: UserSourcedTicket) => boolean;
}

const SUBMITTED_DAYS_BACK = 30;

const group = (value: string, label: string, filterValue: string, includes: Group['includes']): Group => ({
  value,
  label,
  filterValue,
  includes,
});

export const STATUS_GROUPS = [
  group('submitted', 'Submitted', 'submitted', (ticket) => ticket.isSubmitted),
  group('requiresSubmission', 'Requires Submission', 'editing,rejected', (ticket) => ticket.isUnsubmitted),
  group('accepted', 'Accepted', 'accepted', (ticket) => ticket.isAccepted),
  group('editing', 'Editing', 'editing', (ticket) => ticket.isEditing),
  group('rejected', 'Rejected', 'rejected', (ticket) => ticket.isRejected),
  group('unmatched', 'Unmatched', 'unmatched', (ticket) => ticket.isUnmatched),
  group(
    'notAccepted',
    'Not Accepted',
    'rejected,submitted,editing',
    (ticket) => ticket.isUnsubmitted || ticket.isSubmitted,
  ),
  group('all', 'All Statuses', 'all', (ticket) => ticket.isNotInvalidated),
] as const;

export const SOURCE_GROUPS = [
  group('user', 'Entered by hand', 'User', isUserSourced),
  group('imported', 'Imported', 'RawMaterialTransaction,TicketReport', (ticket) => !isUserSourced(ticket)),
  group('all', 'All sources', 'RawMaterialTransaction,TicketReport,User', () => true),
] as const;

/** Returns the group of a key. The page's address may hold an unknown key, which counts as the first group. */
export function groupOf(groups: readonly [Group, ...Group[]], key: string): Group {
  return groups.find(({ value }) => value === key) ?? groups[0];
}

/** Whether somebody still has to work on the tickets of a group. */
export function isOpenGroup(key: string): boolean {
  return !['accepted', 'all'].includes(key);
}

/** Returns the chosen days. By default, submitted tickets are listed from the last 30 days, and all others from today. */
export function effectiveDays(
  {
    startOn,
    endOn,
    showTransactionStatuses,
  }: Record<'startOn' | 'endOn' | 'showTransactionStatuses', string>,
  today: Day,
): { startOn: Day; endOn: Day } {
  const usualStart = showTransactionStatuses === 'submitted' ? addDays(today, -SUBMITTED_DAYS_BACK) : today;
  return {
    startOn: validDay(startOn) ?? usualStart,
    endOn: validDay(endOn) ?? today,
  };
}
