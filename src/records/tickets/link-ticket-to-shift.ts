import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { joinPresent } from '@lib/text/join';
import {
  getMaterialTransactionActionModelNameFromNewStatus,
  type ReachableTicketStatus,
} from './material-transaction-status';

type Ticket = RecordOf<'material-transaction'>;

/** A ticket is on a shift through its trip. Stops at the first refused save, which the user is told of. */
export function* linkTicketToShift(ticket: Ticket, shiftId: string | null): Flow<boolean> {
  const previousShiftId = (yield* ticket.load('trip'))?.tenderJobScheduleShiftId;
  if (!(yield* moveTrip(ticket, shiftId))) return false;

  if (!(yield* trySave(ticket, { skipPopulateOriginDestinationFromShift: false }))) return false;

  const comment = shiftId ? `Link shift: ${shiftId}` : joinPresent(['Unlink shift', previousShiftId], ': ');
  if (!(yield* changeStatusIfAllowed(ticket, shiftId ? 'submitted' : 'rejected', comment))) return false;

  yield* ticket.reload();
  yield* ticket.reloadHasManyTask.perform('materialTransactionStatusChanges');

  return yield* changeStatusIfAllowed(ticket, 'accepted', comment);
}

function* moveTrip(ticket: Ticket, shiftId: string | null): Flow<boolean> {
  if (!ticket.trip && !shiftId) return true;

  const trip = ticket.trip ?? ticket.use(Store).create('trip');
  const isSaved = yield* trySave(trip, { tenderJobScheduleShiftId: shiftId });
  if (isSaved) ticket.trip = trip;

  return isSaved;
}

function* changeStatusIfAllowed(
  ticket: Ticket,
  status: ReachableTicketStatus,
  comment: string,
): Flow<boolean> {
  const options = yield* ticket.newStatusOptionsTask.perform();
  if (!options.includes(status)) return true;

  const type = getMaterialTransactionActionModelNameFromNewStatus(status);
  const action = ticket.use(Store).create(type, { materialTransaction: ticket, comment });

  // The response brings the ticket along, with its new status.
  return yield* trySave(action, {}, { include: 'material-transaction' });
}
