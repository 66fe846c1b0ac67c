import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { ModelPersistence } from '@data/persistence/model-persistence';
import type { BaseModel } from '@data/records/base-model';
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

  ticket.skipPopulateOriginDestinationFromShift = false;
  if (!(yield* save(ticket))) return false;

  const comment = shiftId ? `Link shift: ${shiftId}` : joinPresent(['Unlink shift', previousShiftId], ': ');
  if (!(yield* changeStatusIfAllowed(ticket, shiftId ? 'submitted' : 'rejected', comment))) return false;

  yield* ticket.reload();
  yield* ticket.reloadHasManyTask.perform('materialTransactionStatusChanges');

  return yield* changeStatusIfAllowed(ticket, 'accepted', comment);
}

function* moveTrip(ticket: Ticket, shiftId: string | null): Flow<boolean> {
  if (!ticket.trip && !shiftId) return true;

  const trip = ticket.trip ?? ticket.use(Store).create('trip');
  trip.tenderJobScheduleShiftId = shiftId;

  const isSaved = yield* save(trip);
  if (isSaved) ticket.trip = trip;
  else if (trip.isNew) trip.rollback();
  else trip.rollbackField('tenderJobScheduleShift');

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

  // The answer brings the ticket along, with its new status.
  return yield* save(action, 'material-transaction');
}

function* save(model: BaseModel, include?: string): Flow<boolean> {
  return (yield* model.use(ModelPersistence).save({ models: model, query: { include } })).isSuccessful;
}
