import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { BilledLoads } from '@features/hauling/billed-loads/billed-loads';
import { saveTicketAction } from '@features/hauling/billed-loads/change-ticket-status';
import type { Ticket } from '@features/tickets/statuses/ticket-status';
import { sortByDate } from '@lib/dates/compare-dates';
import { FlashMessages } from '@platform/flash/flash-messages';
import { followUp } from '@ui/forms/follow-up';

const INCLUDES =
  'trip,trip.material-transactions,trip.material-transactions.trip,trip.origin,trip.destination';
const HISTORY = { include: 'material-transaction-status-changes' };

const TRIP_STAYS = 'The ticket was deleted, but its trip still counts as a haul.';
const REJECTION = 'Rejecting to change trip';

/**
 * Moves tickets between trips, one after another. A move goes on after its view was closed. It stops at the first refusal, and the
 * next try goes on from there.
 */
export class TripMoves extends Service {
  private readonly queue = task(this, { policy: 'enqueue' }, (move: () => Flow) => move());

  addTransactionToTrip(ticketId: string, trip: RecordOf<'trip'>): Run<void> {
    return this.queue.performUnlinked(() => this.move(ticketId, this.add(ticketId, trip)));
  }

  /** Gives the ticket a trip of its own, between the same sites. */
  removeTransactionFromTrip(ticketId: string): Run<void> {
    return this.queue.performUnlinked(() => this.move(ticketId, this.remove(ticketId)));
  }

  /** Deletes the ticket, and its trip if no other ticket is on it. */
  deleteTransaction(ticket: Ticket): Run<void> {
    return this.queue.performUnlinked(() => this.delete(ticket));
  }

  private *delete(ticket: Ticket): Flow {
    yield* ticket.reload({ include: INCLUDES });
    const { trip, status } = ticket;
    const wasOnlyTicket = trip?.materialTransactions.every((other) => other === ticket);

    try {
      // The server refuses to take an accepted ticket off its trip. So an accepted ticket stays on its trip until it is deleted.
      if (status !== 'accepted') yield* saveValues(ticket, { trip: null }, { include: 'trip' });
      yield* ticket.destroyRecord();
    } catch (failure) {
      // Puts the ticket back. Otherwise, the load would still exist, but no shift would have it.
      if (trip) yield* settled(saveValues(ticket, { trip }));
      throw failure;
    }
    // A draft was never billed, so no bill can change.
    if (status !== 'editing')
      this.use(BilledLoads).followTask.start(trip?.tenderJobScheduleShiftId, [status, null]);
    // The ticket is deleted by now. An error would say that it is not, and the next try could not find it.
    if (trip && wasOnlyTicket) yield* tryDelete(trip, { failureMessage: TRIP_STAYS, failureType: 'warning' });
  }

  /** A move may have rejected the ticket before the server refused the rest. So this then loads and tells its present status. */
  private *move(ticketId: string, steps: Flow): Flow {
    try {
      yield* steps;
    } catch (failure) {
      const ticket = this.use(Store).peek('material-transaction', ticketId);
      if (ticket) yield* orIfFailed(ticket.reload(HISTORY), undefined);
      if (ticket && isRejectedByMove(ticket))
        this.use(FlashMessages).warning(
          `${nameOf(ticket)} is rejected for now, because its move stopped half-way. Try again, or submit the ticket on its page.`,
        );
      throw failure;
    }
  }

  private *add(ticketId: string, trip: RecordOf<'trip'>): Flow {
    const { ticket, wasAccepted } = yield* this.prepareMove(ticketId);
    const formerTrip = ticket.trip;
    const wasOnlyTicket = formerTrip?.materialTransactions.every((other) => other === ticket);

    yield* saveValues(ticket, { trip });
    if (formerTrip && formerTrip !== trip && wasOnlyTicket) yield* formerTrip.destroyRecord();
    if (!wasAccepted && ticket.status !== 'rejected') return;

    yield* saveTicketAction(ticket, 'submitted', 'Submitting after revising trip');
    if (wasAccepted) yield* saveTicketAction(ticket, 'accepted', 'Accepting after revising trip');
    yield* this.reloadWithHistory(ticket);
  }

  private *remove(ticketId: string): Flow {
    const { ticket, wasAccepted } = yield* this.prepareMove(ticketId);
    const { origin, destination, tenderJobScheduleShiftId } = ticket.trip ?? {};

    const trip = this.use(Store).create('trip', {
      origin,
      destination,
      tenderJobScheduleShiftId,
      materialTransactions: [ticket],
    });
    // The server may move the ticket with this save already. So the new trip stays, even if the next save is refused.
    yield* saveValues(trip);
    yield* saveValues(ticket, { trip });
    if (!wasAccepted) return;

    // The comment says "Accepting", but this only submits the ticket. Somebody has to accept it again.
    yield* saveTicketAction(ticket, 'submitted', 'Accepting after changing trip');
    this.use(FlashMessages).warning(
      `${nameOf(ticket)} was accepted, and is only submitted now. Accept it again on its page.`,
    );
    yield* this.reloadWithHistory(ticket);
  }

  /** Loads the ticket. An accepted ticket cannot change its trip, so this rejects it first. */
  private *prepareMove(ticketId: string): Flow<{ ticket: Ticket; wasAccepted: boolean }> {
    const ticket = yield* this.use(Store).find('material-transaction', ticketId, {
      include: INCLUDES,
      reload: true,
    });
    const isAccepted = ticket.status === 'accepted';
    if (isAccepted) yield* saveTicketAction(ticket, 'rejected', REJECTION);
    else if (ticket.status === 'rejected') yield* ticket.reload(HISTORY);

    return { ticket, wasAccepted: isAccepted || isRejectedByMove(ticket) };
  }

  private reloadWithHistory(ticket: Ticket): Flow {
    return followUp(this, () => ticket.reload(HISTORY));
  }
}

const nameOf = ({ ticketNumber }: Ticket) => `Ticket ${ticketNumber ?? 'without a number'}`;

/** Whether an accepted ticket was rejected only for a move, which has then stopped. */
function isRejectedByMove(ticket: Ticket): boolean {
  const lastChange = sortByDate(ticket.peek('materialTransactionStatusChanges'), 'changedAt').at(-1);

  return ticket.status === 'rejected' && lastChange?.comment === REJECTION;
}
