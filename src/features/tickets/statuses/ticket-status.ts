import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { ReachableTicketStatus } from '@records/tickets/material-transaction-status';
import { SessionUser } from '@session/user/session-user';

export type Ticket = RecordOf<'material-transaction'>;

export interface TicketProps {
  ticket: Ticket;
}

const MANAGER_STATUSES: readonly ReachableTicketStatus[] = ['submitted', 'accepted', 'rejected', 'denied'];

/** Returns the statuses that the user's role allows. No action leads back to "editing", so it is never among them. */
export function currentUserStatusOptions(
  ticket: Pick<Ticket, 'sourceId' | 'sourceModelName'>,
  { isMemberOfBranch, userId }: Pick<SessionUser, 'isMemberOfBranch' | 'userId'>,
): ReachableTicketStatus[] {
  const isEnteredByHand = ticket.sourceModelName?.split('.').at(-1) === 'user';
  const mayInvalidate = isEnteredByHand && (isMemberOfBranch || ticket.sourceId === userId);

  return [
    ...(isMemberOfBranch ? MANAGER_STATUSES : ['submitted' as const]),
    ...(mayInvalidate ? ['invalidated' as const] : []),
  ];
}

/** The statuses that both the server and the user's role allow now. */
export function* fetchStatusOptions(ticket: Ticket): Flow<ReachableTicketStatus[]> {
  const allowed = yield* ticket.newStatusOptionsTask.perform();
  yield* ticket.load('source');

  return currentUserStatusOptions(ticket, ticket.use(SessionUser)).filter((status) =>
    allowed.includes(status),
  );
}
