import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { BilledLoads } from '@features/hauling/billed-loads/billed-loads';
import { saveStatusAction } from '@features/record-controls/status-changes/save-status-action';
import {
  getMaterialTransactionActionModelNameFromNewStatus,
  type ReachableTicketStatus,
} from '@records/tickets/material-transaction-status';
import { SessionUser } from '@session/user/session-user';
import { followUp } from '@ui/forms/follow-up';

export type Ticket = RecordOf<'material-transaction'>;

export interface TicketProps {
  ticket: Ticket;
}

const MANAGER_STATUSES: readonly ReachableTicketStatus[] = ['submitted', 'accepted', 'rejected', 'denied'];

/** The statuses that a user's role allows. "editing" is never one, since no action leads to it. */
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

/** Asks the server for the change, and reloads nothing. */
export function saveTicketAction(
  ticket: BaseModel,
  status: ReachableTicketStatus,
  comment: string | null,
  skipNotOverlappingValidation = false,
): Flow<unknown> {
  const type = getMaterialTransactionActionModelNameFromNewStatus(status);
  const action = ticket.use(Store).create(type, { materialTransactionId: ticket.id, comment });
  if (skipNotOverlappingValidation && action.isA('material-transaction-acceptance'))
    action.skipNotOverlappingValidation = true;

  return saveStatusAction(action, ticket);
}

export function* changeStatus(ticket: Ticket, status: ReachableTicketStatus, comment: string | null): Flow {
  const before = ticket.status;
  yield* saveTicketAction(ticket, status, comment);
  yield* followUp(ticket, () => ticket.reload());

  ticket.reloadHasManyTask.start('materialTransactionStatusChanges');
  ticket.use(BilledLoads).followTask.start(ticket.trip?.tenderJobScheduleShiftId, [before, ticket.status]);
}
