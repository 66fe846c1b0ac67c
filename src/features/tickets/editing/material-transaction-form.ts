import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { Store } from '@data/store/store';
import { BilledLoads } from '@features/hauling/billed-loads/billed-loads';
import { saveTicketAction } from '@features/hauling/billed-loads/change-ticket-status';
import type { Uploads } from '@features/record-controls/attachments/uploads';
import { isSameInstant } from '@lib/dates/compare-dates';
import { addHours, addMinutes, startOfMinute } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { countedLoads } from '@lib/hauling/tickets';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { localStorageProperty } from '@platform/storage/local-storage-property';
import { MAX_WORK_HOURS } from '@records/shifts/tender-job-schedule-shift';
import { UOM_OPTIONS } from '@records/tickets/uom-options';
import { LIVE_THRESHOLD_MINUTES } from '@records/user-locations/last-known';
import { futureProblem } from '@records/validators/hours-rules';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { HaulRoute } from './haul-route';
import { FIELD_SCOPE, SCOPE_CHOICES } from './load-ticket-form';
import { QuantityEntry } from './quantity-entry';
import type { FormMaterial, FormPhoto, FormShift, FormSite, FormTicket } from './records/ticket-forms';
import { ticketChanges, TicketRecords } from './ticket-records';
import { tonsLimit } from './tons-limit';
import { TruckWeights } from './truck-weights';

const MIN_QUANTITY = 0.01;
const UNWANTED_UOMS = new Set(['Cost', 'Shortfall Amount']);
const POSITION_PAUSE_MS = 500;
const POSITION_LEAD_MINUTES = 2;

export interface TicketFormProps {
  shift: FormShift | null;
  /** The ticket to edit. Without it, the form makes a new one. */
  ticket?: FormTicket;
  /** The shift's tickets so far, oldest first. Undefined if they could not be loaded. */
  earlierTickets: readonly FormTicket[] | undefined;
  units: readonly RecordOf<'unit-of-measure'>[];
  uploads: Uploads;
}

const required = (label: string) => validates.presence({ message: `${label} is required` });

/** The form of a ticket that a person enters or corrects. No record changes until it is saved. */
export class MaterialTransactionForm extends ViewState<TicketFormProps> {
  readonly records = new TicketRecords(this.use(Store), this.props.ticket);
  readonly route = new HaulRoute(this.props.shift, this.props.earlierTickets ?? [], this.props.ticket);
  readonly weights = new TruckWeights(this.props.ticket);
  readonly otherQuantities = this.records.otherQuantities.map((record) => new QuantityEntry(record));
  readonly isNew = !this.props.ticket;

  private proposesRoute = !(this.route.materialType ?? this.route.origin ?? this.route.destination);

  @tracked accessor transactionAt: Maybe<Date> = this.props.ticket
    ? this.props.ticket.transactionAt
    : this.proposedTime;
  @tracked accessor ticketNumber = this.props.ticket?.ticketNumber ?? '';
  @tracked accessor quantity: number | null = this.records.quantity?.quantity ?? null;
  @tracked accessor unitOfMeasureId: Maybe<string> =
    this.records.quantity?.unitOfMeasureId ?? this.props.units.find(({ isTon }) => isTon)?.id;

  @tracked accessor areFileAttachmentsNeeded = false;
  @tracked accessor skipAreFileAttachmentsNeededValidation = false;
  @tracked accessor skipMaterialTransactionShiftSkewValidation = false;

  @localStorageProperty('isShowingAdditionalWeightOptionsOnMaterialTransactionForm', { defaultValue: false })
  accessor isShowingAdditionalWeightOptions!: boolean;

  private readonly changes = ticketChanges(() => this.values);

  readonly validations: Validations = validations(this, () => ({
    origin: required('Origin'),
    destination: required('Destination'),
    materialType: required('Material type'),
    transactionAt: [
      required('Transaction at'),
      validates.inline(
        () =>
          isSameInstant(this.transactionAt, this.props.ticket?.transactionAt) ||
          (futureProblem(this.transactionAt, this.use(Clock).now()) ?? true),
      ),
    ],
    unitOfMeasureId: required('Unit of measure'),
    ticketNumber: [
      this.requiresPhoto && required('Ticket number with attachment'),
      validates.inline(() => !this.isNumberTaken || 'Another load of this shift has this ticket number', {
        isWarning: true,
      }),
    ],
    quantity: validates.inline(
      () =>
        ((this.quantity ?? 0) >= MIN_QUANTITY && (this.quantity ?? 0) <= this.tonsLimit.limit) ||
        `Quantity needs to be between ${MIN_QUANTITY} and ${this.tonsLimit.limit}`,
    ),
    otherQuantities: validates.hasMany(),
    weights: validates.belongsTo(),
  }));

  override setUp(): void {
    this.watch(
      () => this.route.needsPhoto,
      (needsPhoto) => (this.areFileAttachmentsNeeded = needsPhoto ?? this.areFileAttachmentsNeeded),
    );

    if (this.props.ticket) this.fetchFieldScopeTask.start(this.props.ticket.id);
    else if (this.transactionAt) this.setMaterialTypeFromLocationTask.start(this.transactionAt);
  }

  get materialType(): FormMaterial | null {
    return this.route.materialType;
  }

  set materialType(materialType: FormMaterial | null) {
    this.stopProposingRoute();
    this.route.setMaterialType(materialType);
  }

  get origin(): FormSite | null {
    return this.route.origin;
  }

  set origin(origin: FormSite | null) {
    this.stopProposingRoute();
    this.route.setOrigin(origin);
  }

  get destination(): FormSite | null {
    return this.route.destination;
  }

  set destination(destination: FormSite | null) {
    this.stopProposingRoute();
    this.route.destination = destination;
  }

  get timeZoneId(): Zone {
    return this.props.shift?.timeZoneId ?? zoneOf(this.props.ticket ?? this.use(NavHierarchy));
  }

  get isOverMaxHours(): boolean {
    const startAt = this.props.shift?.startAt;
    return !!startAt && this.use(Clock).now() > addHours(startAt, MAX_WORK_HOURS);
  }

  /** The units to choose from. A ticket that was saved in an unusual unit can keep it. */
  get unitOfMeasureOptions(): RecordOf<'unit-of-measure'>[] {
    return this.wantedUoms.filter(
      ({ id, label }) => UOM_OPTIONS.includes(label) || id === this.records.quantity?.unitOfMeasureId,
    );
  }

  /** The units of the further quantities. */
  get wantedUoms(): RecordOf<'unit-of-measure'>[] {
    return this.props.units.filter(({ label }) => !UNWANTED_UOMS.has(label));
  }

  get tonsLimit() {
    return tonsLimit({
      shiftMax: this.props.shift?.materialTransactionTonsMax,
      planPerCycle: this.route.plan?.tonsPerCycle,
      planMax: this.route.plan?.defaultMaterialTransactionTonsMax,
    });
  }

  get requiresPhoto(): boolean {
    return this.areFileAttachmentsNeeded && !this.skipAreFileAttachmentsNeededValidation;
  }

  /**
   * Whether an earlier load from the same site has this ticket number. Then somebody has probably entered one paper ticket twice.
   */
  private get isNumberTaken(): boolean {
    const number = this.ticketNumber.trim();

    return countedLoads(this.props.earlierTickets ?? []).some(
      ({ ticketNumber, trip }) => !!number && ticketNumber === number && trip?.origin === this.origin,
    );
  }

  get fileAttachments(): readonly FormPhoto[] {
    return this.records.ticket?.fileAttachments.filter(({ isDeleted }) => !isDeleted) ?? [];
  }

  readonly setTransactionAt = (time: Date): void => {
    this.transactionAt = time;
    if (this.proposesRoute) this.setMaterialTypeFromLocationTask.start(time);
  };

  private stopProposingRoute(): void {
    this.proposesRoute = false;
    this.setMaterialTypeFromLocationTask.cancelAll();
  }

  /** Loads the materials and sites that the server allows for the ticket. If this fails, the choices stay as they are. */
  private readonly fetchFieldScopeTask = task(this, { captureErrors: true }, function* (id: string): Flow {
    this.route.fieldScope = yield* this.use(Store).find(FIELD_SCOPE, id, {
      include: SCOPE_CHOICES,
      meta: { material_transaction_field_scope: '-match_debugging,-material_type_dependent_fields' },
      reload: true,
    });
  });

  /** Proposes the material of the site that the driver was nearest to, because they were probably loading there. */
  private readonly setMaterialTypeFromLocationTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (time: Date): Flow {
      const user = this.props.shift?.sellerOperationsContactId;
      if (!user) return;

      yield* sleep(POSITION_PAUSE_MS);
      const [estimate] = yield* this.use(Store).query('user-location-estimate', {
        filter: {
          user,
          latest_event_at: addMinutes(time, POSITION_LEAD_MINUTES),
          as_of: time,
          earliest_event_at: addMinutes(time, -LIVE_THRESHOLD_MINUTES),
        },
      });
      if (!estimate?.isLive) return;

      const nearby = this.route.materialTypeNear([
        Number(estimate.lastKnownLongitude),
        Number(estimate.lastKnownLatitude),
      ]);
      if (nearby) this.route.setMaterialType(nearby);
    },
  );

  /** Returns the ticket's id. */
  *saveTicket({ submits }: { submits: boolean }): Flow<string> {
    const { uploads } = this.props;
    const lacksPhoto = submits && this.requiresPhoto && this.fileAttachments.length === 0;
    if (lacksPhoto && uploads.list.length === 0)
      throw new Error('Add a photo of the paper ticket before you submit it.');
    yield* this.expectNotAccepted();

    const { quantity, unitOfMeasureId } = this.records.quantity ?? {};
    const ticket = yield* this.records.save(this.changes);
    const isSame =
      this.quantity === quantity &&
      this.unitOfMeasureId === unitOfMeasureId &&
      !this.otherQuantities.some((entry) => entry.isChanged);
    for (const entry of this.otherQuantities) yield* entry.save();
    if (ticket.status === 'accepted' && !isSame)
      this.use(BilledLoads).followTask.start(this.props.shift?.id, [ticket.status, ticket.status]);

    const isAttached = yield* uploads.attachTo(ticket);
    if (!isAttached)
      throw new Error(
        'The ticket is saved, but a photo is missing from it. Try that photo again, or remove it.',
      );

    if (submits) {
      yield* saveTicketAction(ticket, 'submitted', null);
      const unit = this.props.units.find(({ id }) => id === this.unitOfMeasureId);
      const amount = countOf(this.quantity ?? 0, unit?.label.toLowerCase() ?? '');
      this.use(FlashMessages).success(`The ticket of ${amount} was submitted.`);
    }

    return ticket.id;
  }

  /** Fails if the office has accepted a driver's ticket. Otherwise the accepted load would change unseen. */
  private *expectNotAccepted(): Flow {
    const { ticket } = this.props;
    if (!ticket || this.use(SessionUser).isMemberOfBranch) return;

    // The office may also have submitted and accepted a rejected ticket or a draft itself.
    yield* ticket.reload();
    if (ticket.status === 'accepted')
      throw new Error('The office has accepted this ticket, so only the office can still correct it.');
  }

  private get values() {
    const { origin, destination, materialType, transactionAt, quantity, unitOfMeasureId } = this;
    const waiver = this.skipMaterialTransactionShiftSkewValidation && {
      skipMaterialTransactionShiftSkewValidation: true,
    };

    return {
      trip: { origin, destination, tenderJobScheduleShift: this.props.shift, ...waiver },
      ticket: {
        materialType,
        transactionAt,
        ticketNumber: this.ticketNumber.trim() || null,
        ...this.weights.inPounds,
        ...waiver,
      },
      quantity: { quantity, unitOfMeasureId },
    };
  }

  /** The form proposes now as the time of the load. Long after the shift, it proposes the shift's start. */
  private get proposedTime(): Maybe<Date> {
    return this.isOverMaxHours ? this.props.shift?.startAt : startOfMinute(this.use(Clock).now());
  }
}
