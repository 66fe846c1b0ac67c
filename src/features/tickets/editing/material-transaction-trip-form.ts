import { errorObjectsOf, refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { waitUntil } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { BilledLoads } from '@features/hauling/billed-loads/billed-loads';
import { saveTicketAction } from '@features/hauling/billed-loads/change-ticket-status';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { FIELD_SCOPE, loadFormShift, SCOPE_CHOICES } from './load-ticket-form';
import type { FormFieldScope, FormShift, FormSite, FormTicket } from './records/ticket-forms';
import { ticketChanges, TicketRecords } from './ticket-records';

export interface TripFormProps {
  ticket: FormTicket;
  fieldScope: FormFieldScope;
}

/** Corrects the route and the shift of a supplier's ticket. The weight comes from the supplier's scale and stays as it is. */
export class MaterialTransactionTripForm extends ViewState<TripFormProps> {
  private readonly records = new TicketRecords(this.use(Store), this.props.ticket);
  /** Kept here, because a try that stops half-way may have taken the ticket off this shift already. */
  private readonly formerShiftId = this.props.ticket.tenderJobScheduleShiftId;

  /** The shifts to which the ticket can move. They are kept here, because `fieldScope` lists only the selected shift later. */
  readonly shifts = [
    ...new Set(
      compact([this.props.ticket.tenderJobScheduleShift, ...this.props.fieldScope.tenderJobScheduleShifts]),
    ),
  ];

  @tracked accessor fieldScope = this.props.fieldScope;
  @tracked accessor tenderJobScheduleShift = this.props.ticket.tenderJobScheduleShift;
  @tracked accessor materialType = this.props.ticket.materialType;
  @tracked accessor origin = this.props.ticket.trip?.origin ?? null;
  @tracked accessor destination = this.props.ticket.trip?.destination ?? null;
  /** The number of a shift that the user has typed, until that shift is selected. */
  @tracked accessor shiftNumber = '';
  private skipsSkewValidation = false;

  private readonly changes = ticketChanges(() => {
    const { origin, destination, tenderJobScheduleShift, materialType } = this;
    const waiver = this.skipsSkewValidation && { skipMaterialTransactionShiftSkewValidation: true };

    return {
      trip: { origin, destination, tenderJobScheduleShift, ...waiver },
      ticket: { materialType, ...waiver },
    };
  });

  readonly validations: Validations = validations(this, () => ({
    materialType: validates.presence(),
    shiftNumber: validates.inline(() => !this.shiftNumber || 'Find this shift, or clear the field'),
  }));

  /** Sets the origin. If that was the destination, the load went the other way, so the two change places. */
  readonly setOrigin = (origin: FormSite | null): void => {
    if (origin && origin === this.destination) this.destination = this.origin;
    this.origin = origin;
  };

  /** Selects a shift, and loads the materials and sites that a ticket on that shift may have. */
  readonly onShiftSelectTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (shift: FormShift | null): Flow {
      const store = this.use(Store);
      this.tenderJobScheduleShift = shift;
      this.shiftNumber = '';
      this.skipsSkewValidation = false;

      this.fieldScope = shift
        ? yield* saveValues(
            store.create(FIELD_SCOPE),
            { tenderJobScheduleShifts: [shift] },
            { include: SCOPE_CHOICES },
          )
        : yield* store.find(FIELD_SCOPE, this.props.ticket.id, { include: SCOPE_CHOICES, reload: true });
      this.followJobSite();
    },
  );

  /** Selects a shift by its number, even if it lies far from the ticket's time: a user who types a number means that shift. */
  readonly findAndSelectTenderJobScheduleShiftByIdTask = task(
    this,
    { policy: 'restartable' },
    function* (id: string): Flow {
      try {
        const named = yield* loadFormShift(this.app, id);
        // A plan's page leads to the customer's shift, which has another number. A load there would count for no truck.
        const worked =
          named.tenderType === 'CustomerTender' &&
          (yield* orIfFailed(named.load('acceptedBrokerTenderJobScheduleShift'), null));
        const shift = worked ? yield* loadFormShift(this.app, worked.id) : named;
        if (!shift.acceptedTruckerId) throw new Error(`No trucker has accepted shift #${id}.`);

        this.onShiftSelectTask.start(shift);
        this.skipsSkewValidation = true;
      } catch (failure) {
        this.use(FlashMessages).warning(errorObjectsOf(failure)[0]?.detail ?? '');
      }
    },
  );

  /** Whether the save also rejects the ticket. Otherwise it would still be accepted, but count for no shift and no plan. */
  get isRejecting(): boolean {
    const { status } = this.props.ticket;
    const isCounted = status === 'submitted' || status === 'accepted';

    return isCounted && !!this.formerShiftId && !this.tenderJobScheduleShift;
  }

  /** Whether the ticket gets a shift, but does not count toward it. It was probably rejected when it left its former shift. */
  get staysRejected(): boolean {
    const { status, tenderJobScheduleShiftId } = this.props.ticket;
    const shiftId = this.tenderJobScheduleShift?.id;

    return status === 'rejected' && !!shiftId && shiftId !== tenderJobScheduleShiftId;
  }

  *save(): Flow {
    // The selected shift may still bring its job site.
    yield* waitUntil(() => this.onShiftSelectTask.isIdle);
    const { ticket } = this.props;
    // An earlier try may have rejected the ticket already, although no response came.
    if (this.isRejecting) yield* ticket.reload();

    const { isRejecting, formerShiftId } = this;
    const { status } = ticket;
    const shiftId = this.tenderJobScheduleShift?.id ?? null;

    if (shiftId !== formerShiftId && (yield* this.sharesTrip()))
      throw refusal(
        'Another ticket is on the same trip. To change the shift of this one alone, press "Link or Unlink".',
      );
    yield* this.records.save(this.changes);
    if (shiftId === formerShiftId) return;

    const { followTask } = this.use(BilledLoads);
    followTask.start(formerShiftId, [status, null]);
    followTask.start(shiftId, [null, status]);

    // The rejection comes last. If the server keeps the ticket on its shift, the ticket still counts there.
    if (isRejecting) yield* saveTicketAction(ticket, 'rejected', `Unlink Shift: ${formerShiftId ?? ''}`);
  }

  /** Replaces the former shift's job site with that of the selected shift. The plant stays, because the scale stands there. */
  private followJobSite(): void {
    for (const end of ['origin', 'destination'] as const) {
      const [jobSite, ...others] = this.fieldScope[`${end}s`].filter((site) => !site.isMaterialSite);
      if (jobSite && others.length === 0 && this[end]?.isMaterialSite === false) this[end] = jobSite;
    }
  }

  /** Whether other tickets are on the same trip. They would follow it to the new shift, and be paid to the wrong truck. */
  private *sharesTrip(): Flow<boolean> {
    const { tripId } = this.props.ticket;
    if (!tripId) return false;

    const trip = yield* this.use(Store).find('trip', tripId, {
      include: 'material-transactions',
      reload: true,
    });
    return trip.materialTransactions.length > 1;
  }
}
