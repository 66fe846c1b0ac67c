import { isRefusal } from '@core/errors/server-error';
import type { WritableValues } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import { changedValues } from '@data/records/changed-values';
import type { Store } from '@data/store/store';
import { isEmptyObject } from '@lib/values/objects';
import { SessionUser } from '@session/user/session-user';
import type { FormQuantity, FormTicket, FormTrip } from './records/ticket-forms';

const SUBMITTABLE_STATUSES = new Set(['editing', 'rejected']);

interface TicketValues {
  trip: WritableValues<FormTrip>;
  ticket: WritableValues<FormTicket>;
  quantity?: WritableValues<FormQuantity>;
}

/**
 * The three records that make a ticket: its trip, itself and its quantity. Each is saved only when it changed, and
 * kept once created, so that a second try after a refusal makes no twin.
 */
export class TicketRecords {
  @tracked accessor ticket: FormTicket | undefined;
  private trip: FormTrip | undefined;
  quantity: FormQuantity | undefined;

  constructor(
    private readonly store: Store,
    ticket?: FormTicket,
  ) {
    const quantities = ticket?.materialUnitOfMeasureQuantities ?? [];

    this.ticket = ticket;
    this.trip = ticket?.trip ?? undefined;
    this.quantity = quantities.find(({ unitOfMeasure }) => unitOfMeasure?.name === 'Ton') ?? quantities[0];
  }

  get isSubmittable(): boolean {
    return SUBMITTABLE_STATUSES.has(this.ticket?.status ?? 'editing');
  }

  *save(values: TicketValues): Flow<FormTicket> {
    const { store } = this;
    const { origin, destination, tenderJobScheduleShift } = values.trip;

    // An imported ticket that is on no shift yet has no haul to record.
    if (this.trip || origin || destination || tenderJobScheduleShift)
      this.trip = yield* saveChanges(
        this.trip ?? store.create('material-transaction.forms.trip'),
        values.trip,
      );

    const ticket = yield* this.saveTicket({ ...values.ticket, ...(this.trip && { trip: this.trip }) });
    if (!values.quantity) return ticket;

    this.quantity = yield* saveChanges(
      this.quantity ??
        store.create('material-transaction.forms.material-unit-of-measure-quantity', {
          materialTransaction: ticket,
        }),
      values.quantity,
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
  const isDirty = record.isNew || !isEmptyObject(changedValues(record, values));
  return isDirty ? yield* saveValues(record, values) : record;
}
