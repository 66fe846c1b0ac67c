import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { saveStatusAction } from '@features/record-controls/status-changes/save-status-action';
import {
  getMaterialTransactionActionModelNameFromNewStatus,
  type ReachableTicketStatus,
} from '@records/tickets/material-transaction-status';
import { followUp } from '@ui/forms/follow-up';
import { BilledLoads } from './billed-loads';

/** Asks the server to move a ticket to another status. Reloads nothing, so use it only as one step of several. */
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

/** The driver may have corrected the quantity since the page was loaded. The page must show what was accepted. */
const SHOWN = 'trip.tender-job-schedule-shift,material-unit-of-measure-quantities.unit-of-measure';

/** Moves a ticket to another status, reloads it, and tells the office of the time cards and invoices that bill its shift's loads. */
export function* changeTicketStatus(
  ticket: RecordOf<'material-transaction'>,
  status: ReachableTicketStatus,
  comment: string | null = null,
): Flow {
  const before = ticket.status;
  yield* saveTicketAction(ticket, status, comment);
  yield* followUp(ticket, () => ticket.reload({ include: SHOWN }));

  ticket.reloadHasManyTask.start('materialTransactionStatusChanges');
  ticket.use(BilledLoads).followTask.start(ticket.trip?.tenderJobScheduleShiftId, [before, status]);
}
