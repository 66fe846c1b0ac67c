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

/**
 * Links a ticket to a shift through the ticket's trip, or removes the link. If the server refuses a step, the user reads why, and
 * this returns false.
 */
export function* linkTicketToShift(ticket: Ticket, shiftId: string | null): Flow<boolean> {
  const held = yield* ticket.load('trip');
  const previousShiftId = held?.tenderJobScheduleShiftId;
  const trip = (yield* ownTrip(held)) ?? (shiftId ? ticket.use(Store).create('trip') : null);
  if (trip && !(yield* trySave(trip, { tenderJobScheduleShiftId: shiftId }))) return false;

  const values = { ...(trip !== held && { trip }), skipPopulateOriginDestinationFromShift: false };
  if (!(yield* trySave(ticket, values))) return false;

  const comment = shiftId ? `Link shift: ${shiftId}` : joinPresent(['Unlink shift', previousShiftId], ': ');
  if (!(yield* changeStatusIfAllowed(ticket, shiftId ? 'submitted' : 'rejected', comment))) return false;

  yield* ticket.reload();
  yield* ticket.reloadHasManyTask.perform('materialTransactionStatusChanges');

  return yield* changeStatusIfAllowed(ticket, 'accepted', comment);
}

/** Returns a new trip between the same sites if other tickets share this one, because they must stay on their shift. */
function* ownTrip(held: RecordOf<'trip'> | null): Flow<RecordOf<'trip'> | null> {
  if (!held || (yield* held.load('materialTransactions')).length < 2) return held;

  const [origin, destination] = [yield* held.load('origin'), yield* held.load('destination')];
  return held.use(Store).create('trip', { origin, destination });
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

  // With this include, the response updates the ticket's status.
  return yield* trySave(action, {}, { include: 'material-transaction' });
}
