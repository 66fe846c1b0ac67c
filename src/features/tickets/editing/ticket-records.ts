import { isRefusal } from '@core/errors/server-error';
import type { WritableValues } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import type { Store } from '@data/store/store';
import { isEmptyObject } from '@lib/values/objects';
import { SessionUser } from '@session/user/session-user';
import { Changes } from '@ui/forms/changes';
import type { FormQuantity, FormTicket, FormTrip } from './records/ticket-forms';

const SUBMITTABLE_STATUSES = new Set(['editing', 'rejected']);

interface TicketValues {
  trip: WritableValues<FormTrip>;
  ticket: WritableValues<FormTicket>;
  quantity?: WritableValues<FormQuantity>;
}

/** The values of each record that were changed since the form was opened. */
export type TicketChanges = ReturnType<typeof ticketChanges>;

export function ticketChanges(read: () => TicketValues) {
  return {
    trip: new Changes(() => read().trip),
    ticket: new Changes(() => read().ticket),
    quantity: new Changes(() => read().quantity ?? {}),
  };
}

/**
 * The three records of a ticket: its trip, the ticket itself and its quantity. Only changed records are saved. After a refusal,
 * the next try goes on with the records that the first one created.
 */
export class TicketRecords {
  @tracked accessor ticket: FormTicket | undefined;
  private trip: FormTrip | undefined;
  quantity: FormQuantity | undefined;
  /** The quantities in other units, such as the loads of a ticket that was weighed. */
  readonly otherQuantities: readonly FormQuantity[];

  constructor(
    private readonly store: Store,
    ticket?: FormTicket,
  ) {
    const quantities = ticket?.materialUnitOfMeasureQuantities ?? [];

    this.ticket = ticket;
    this.trip = ticket?.trip ?? undefined;
    this.quantity = quantities.find(({ unitOfMeasure }) => unitOfMeasure?.name === 'Ton') ?? quantities[0];
    this.otherQuantities = quantities.filter((quantity) => quantity !== this.quantity);
  }

  get isSubmittable(): boolean {
    return SUBMITTABLE_STATUSES.has(this.ticket?.status ?? 'editing');
  }

  *save(changes: TicketChanges): Flow<FormTicket> {
    const { store } = this;
    const trip = changes.trip.to(this.trip);

    // An imported ticket that is on no shift yet has no haul to record.
    if (this.trip || trip.origin || trip.destination || trip.tenderJobScheduleShift)
      this.trip = yield* saveChanges(this.trip ?? store.create('material-transaction.forms.trip'), trip);

    const ticket = yield* this.saveTicket(changes.ticket.to(this.ticket));
    const quantity = changes.quantity.to(this.quantity);
    if (isEmptyObject(quantity)) return ticket;

    this.quantity = yield* saveChanges(
      this.quantity ??
        store.create('material-transaction.forms.material-unit-of-measure-quantity', {
          materialTransaction: ticket,
        }),
      quantity,
    );

    return ticket;
  }

  private *saveTicket(values: TicketValues['ticket']): Flow<FormTicket> {
    const ticket =
      this.ticket ??
      this.store.create('material-transaction.forms.material-transaction', {
        sourceId: this.store.app.use(SessionUser).userId,
      });
    const hadTrip = Boolean(ticket.tripId);
    if (this.trip && ticket.tripId !== this.trip.id) values.trip = this.trip;

    try {
      this.ticket = yield* saveChanges(ticket, values);
      return ticket;
    } catch (failure) {
      // A trip without its ticket would count as a haul of the shift.
      if (!hadTrip && this.trip && isRefusal(failure)) {
        yield* settled(this.trip.destroyRecord());
        if (this.trip.isDeleted) this.trip = undefined;
      }
      throw failure;
    }
  }
}

function* saveChanges<Model extends BaseModel>(record: Model, values: WritableValues<Model>): Flow<Model> {
  return record.isNew || !isEmptyObject(values) ? yield* saveValues(record, values) : record;
}
