import { type ErrorObject, errorObjectsOf, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck, type Seen } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { metaQuery } from '@data/server/meta-query';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';
import { BilledLoads } from '@features/hauling/billed-loads/billed-loads';
import { saveTicketAction } from '@features/hauling/billed-loads/change-ticket-status';
import type { Shift } from '@features/shifts/frame/shift';
import { sortByDate } from '@lib/dates/compare-dates';
import { countedLoads } from '@lib/hauling/tickets';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { capitalize } from '@lib/text/casing';
import { countOf } from '@lib/text/pluralize';
import { compact, isBlank, type Maybe, presence } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DEFAULT_SKIP_MATERIAL_TRANSACTION_SHIFT_SKEW_VALIDATION } from '@records/tickets/material-transaction';
import { DEFAULT_ENABLE_LINK_INVOICED } from '@records/tickets/material-transaction-shift-assignment';
import { SessionUser } from '@session/user/session-user';
import { followUp } from '@ui/forms/follow-up';
import type { Step } from '@ui/forms/step';
import { Confirm } from '@ui/overlays/confirm';
import { fetchDriverShifts, fetchJobShifts, fetchSuggestedShifts } from './candidate-shifts';
import { isSkewed } from './is-skewed';
import { MaterialTransactionShiftAssignmentTasks } from './material-transaction-shift-assignment-tasks';

export type LinkOption = 'suggested' | 'driver' | 'job' | 'by_id';

export const ASSIGNMENTS_QUERY = {
  include: 'tender-job-schedule-shift,trucker,broker,job-production-plan,created-by',
  meta: metaQuery('material-transaction-shift-assignment', 'can_delete'),
  sort: '-created-at',
} satisfies Query;

type Ticket = RecordOf<'material-transaction'>;
type Assignment = RecordOf<'material-transaction-shift-assignment'>;

interface LinkedTicket {
  id: string;
  ticketNumber: Maybe<string>;
  transactionAt: Maybe<Date>;
  status: Maybe<string>;
}

export interface ShiftAssignmentProps {
  /** The tickets, as records or as light copies of them. */
  tickets: readonly Seen<LinkedTicket>[];
  /** The shift that the tickets are on now. */
  tenderJobScheduleShiftId?: Maybe<string>;
  /** The plan whose shifts are offered. */
  jobProductionPlanId?: Maybe<string>;
  selectedOption?: LinkOption;
  /**
   * Called after the tickets were linked, or after the server has accepted a request to link them. It gets the first new assignment.
   * Also called after the tickets were unlinked, without an assignment.
   */
  afterChange: (assignment?: Assignment) => Step;
  /** Called after a refusal. Some of the tickets may still have been linked. */
  onShiftAssignmentError?: (errors: readonly ErrorObject[]) => void;
}

const isRejected = ({ status }: LinkedTicket) => status === 'rejected';

/** "ticket 4711", or "3 tickets" */
export function nameOf(tickets: readonly Seen<LinkedTicket>[]): string {
  const [ticket] = tickets;
  return tickets.length === 1 && ticket?.ticketNumber
    ? `ticket ${ticket.ticketNumber}`
    : countOf(tickets.length, 'ticket');
}

/** Links tickets to a shift, or takes them off theirs. */
export class ShiftAssignment extends ViewState<ShiftAssignmentProps> {
  @tracked accessor selectedOption: LinkOption | null = this.props.selectedOption ?? 'suggested';
  @tracked accessor selectedTenderJobScheduleShiftId = '';
  @tracked accessor skipMaterialTransactionShiftSkewValidation =
    DEFAULT_SKIP_MATERIAL_TRANSACTION_SHIFT_SKEW_VALIDATION;
  @tracked accessor enableLinkInvoiced = DEFAULT_ENABLE_LINK_INVOICED;
  @tracked accessor comment = '';
  @tracked accessor errors: readonly ErrorObject[] = [];
  @tracked private accessor showValidationErrors = false;

  /** The tickets' shift and statuses when the dialog opened. A poll may change the tickets while the user decides. */
  private readonly shownShiftId = this.props.tenderJobScheduleShiftId;
  private readonly shownStatuses = asShown(this.props.tickets, ({ status }) => status);

  readonly shiftOptions = computedTask(
    this,
    () =>
      [
        this.selectedOption,
        asShown(compact([this.lastTicket]))
          .keys()
          .next().value,
        this.props.tenderJobScheduleShiftId,
        this.props.jobProductionPlanId,
      ] as const,
    function* ([option, ticketId, shiftId, planId]): Flow<readonly Shift[]> {
      if (option === 'suggested' && ticketId) return yield* fetchSuggestedShifts(this.app, ticketId);
      if (option === 'driver' && shiftId) return yield* fetchDriverShifts(this.app, shiftId);
      return option === 'job' && planId ? yield* fetchJobShifts(this.app, planId) : [];
    },
  );

  readonly history = computedTask(
    this,
    () => this.ticketIds.join(','),
    function* (ids): Flow<true> {
      if (ids)
        yield* this.use(QueryAll).perform('material-transaction-shift-assignment', {
          ...ASSIGNMENTS_QUERY,
          filter: { 'material-transactions': ids },
        });
      return true;
    },
  );

  get assignments(): Assignment[] {
    const ids = new Set(this.ticketIds);
    const own = this.use(Store)
      .peekAll('material-transaction-shift-assignment')
      .filter(
        ({ isNew, materialTransactionIds }) =>
          !isNew && materialTransactionIds.some((id) => ids.has(String(id))),
      );

    return sortByDescending(own, 'createdAt');
  }

  get currentShiftIsInvoiced(): boolean {
    const shift = this.use(Store).peek('tender-job-schedule-shift', this.props.tenderJobScheduleShiftId);
    return shift?.timeCards.some((card) => card.isInvoiced) ?? false;
  }

  get isAnyMaterialTransactionToAssignSkewed(): boolean {
    const shift = this.use(Store).peek('tender-job-schedule-shift', this.selectedTenderJobScheduleShiftId);
    return isSkewed(this.lastTicket?.transactionAt, shift?.startAt);
  }

  get commentError(): string | undefined {
    return this.showValidationErrors && this.lacksComment ? 'Comment is required.' : undefined;
  }

  readonly onSelectOption = (option: LinkOption | null): void => {
    this.selectShift('');
    this.selectedOption = option;
  };

  /** Selects a shift. The user decides anew for each shift which checks to skip. */
  readonly selectShift = (id: string): void => {
    this.errors = [];
    if (id && id.trim() === this.selectedTenderJobScheduleShiftId) return;

    this.selectedTenderJobScheduleShiftId = id.trim();
    this.skipMaterialTransactionShiftSkewValidation = DEFAULT_SKIP_MATERIAL_TRANSACTION_SHIFT_SKEW_VALIDATION;
    this.enableLinkInvoiced = DEFAULT_ENABLE_LINK_INVOICED;
  };

  readonly linkTask = task(this, { policy: 'drop' }, function* (): Flow {
    const shiftId = this.selectedTenderJobScheduleShiftId;
    this.errors = [];
    this.showValidationErrors = Boolean(shiftId) && this.lacksComment;
    if (!shiftId || this.lacksComment) return;

    const workedId = yield* this.findWorkingShift(shiftId);
    if (!workedId) return;

    let assignments: Assignment[];
    try {
      // The tickets are still linked if the user leaves the page at once.
      assignments = yield* toTheEnd(this, () => this.link(workedId));
    } catch (failure) {
      this.errors = errorObjectsOf(failure);
      this.props.onShiftAssignmentError?.(this.errors);
      return;
    }
    if (assignments.length === 0) return;

    this.selectShift('');
    this.comment = '';
    yield* followUp(this, () => this.props.afterChange(assignments[0]));
  });

  readonly unlinkShiftTask = task(this, { policy: 'drop' }, function* (): Flow {
    const question = {
      title: `Take ${nameOf(this.props.tickets)} off the shift?`,
      message:
        "A ticket that was submitted or accepted is rejected, and no longer counts. Only its supplier's list of tickets still shows it. A ticket without a supplier is then in no list, so link it to the right shift instead.",
      confirmLabel: 'Unlink',
      isDestructive: true,
    };
    if (!(yield* this.use(Confirm).ask(question))) return;

    this.errors = [];
    try {
      // The tickets are still rejected and unlinked if the user closes the dialog. Otherwise a ticket could be rejected and still
      // be on the shift.
      yield* toTheEnd(this, () => this.unlinkAll());
    } catch (failure) {
      this.errors = errorObjectsOf(failure);
      return;
    }

    yield* followUp(this, () => this.props.afterChange());
  });

  private get ticketIds(): string[] {
    return [...asShown(this.props.tickets).keys()];
  }

  private get lastTicket(): ShiftAssignmentProps['tickets'][number] | undefined {
    return sortByDate(this.props.tickets, 'transactionAt').at(-1);
  }

  private get lacksComment(): boolean {
    return this.selectedOption === 'by_id' && isBlank(this.comment);
  }

  /** Returns the id of the shift that a truck works. The user may have typed the number of the customer's shift. */
  private *findWorkingShift(id: string): Flow<string | undefined> {
    const store = this.use(Store);

    try {
      const shift =
        store.peek('tender-job-schedule-shift', id) ??
        (yield* store.find('tender-job-schedule-shift', id, { include: 'material-transactions' }));
      if (shift.isBrokerShift) return id;
      return (yield* shift.load('acceptedBrokerTenderJobScheduleShift'))?.id ?? id;
    } catch (failure) {
      this.errors = errorObjectsOf(failure);
      return undefined;
    }
  }

  /** Returns the tickets that no colleague has linked or unlinked since the dialog opened. */
  private readUnmoved(): Flow<Ticket[]> {
    const shown = new Map(this.ticketIds.map((id) => [id, this.shownStatuses.get(id)]));

    return recheck(this, shown, {
      noun: 'ticket',
      load: (ids) =>
        this.use(QueryAll).byIds('material-transaction', ids, {
          include: 'material-supplier,trip,trip.tender-job-schedule-shift,trip.material-transactions',
        }),
      whyNot: ({ status, trip }, before) => {
        const shiftId = trip?.tenderJobScheduleShiftId;
        if (this.shownShiftId && shiftId !== this.shownShiftId)
          return shiftId ? 'on another shift' : 'off its shift';
        return before === 'unmatched' && status !== before && 'on a shift';
      },
    });
  }

  /**
   * Names those of a shift's tickets that are still rejected, because they count in no total. They were rejected to leave a shift:
   * their former one, or this one if the server has then refused to let them go.
   */
  private *tellOfRejected(ids: readonly string[]): Flow {
    const rejected = (yield* this.use(QueryAll).byIds('material-transaction', ids)).filter(isRejected);

    if (rejected.length > 0)
      this.use(FlashMessages).warning(
        `Still rejected: ${nameOf(rejected)}. To count toward the shift, a ticket has to be submitted and accepted again.`,
        { sticky: true },
      );
  }

  /** Returns the new assignments, or none if colleagues have moved all of the tickets. */
  private *link(shiftId: string): Flow<Assignment[]> {
    const tickets = yield* this.readUnmoved();
    if (tickets.length === 0) return [];

    const ids = tickets.map(({ id }) => id);
    const formerShiftIds = uniq(countedLoads(tickets).map(({ trip }) => trip?.tenderJobScheduleShiftId));
    const { assignments, errors } = yield* this.use(
      MaterialTransactionShiftAssignmentTasks,
    ).assignShiftTask.performUnlinked(shiftId, ids, {
      skipMaterialTransactionShiftSkewValidation: this.skipMaterialTransactionShiftSkewValidation,
      enableLinkInvoiced: this.enableLinkInvoiced,
      comment: presence(this.comment.trim()),
    });

    if (errors.length > 0) throw new ServerError(errors);

    if (assignments.every(({ isProcessed }) => isProcessed)) {
      this.use(FlashMessages).success(`Successfully linked to shift #${shiftId}`);
      const { followTask } = this.use(BilledLoads);
      for (const id of formerShiftIds) followTask.start(id, ['submitted', null]);
      followTask.start(shiftId, [null, 'submitted']);
      if (tickets.some(isRejected)) yield* followUp(this, () => this.tellOfRejected(ids));
    }
    return assignments;
  }

  private *unlinkAll(): Flow {
    for (const ticket of yield* this.readUnmoved()) {
      yield* this.unlink(ticket);
      if (ticket.trip?.tenderJobScheduleShiftId) {
        // The server has refused, and another notice has given its reason. But it had rejected the ticket before that.
        yield* followUp(this, () => this.tellOfRejected([ticket.id]));
        continue;
      }

      // The lists of the plan and the customer no longer show the ticket. This link is the way back to it. It leads to the
      // supplier's page, which others than the branch may not open.
      const isOpen = ticket.materialSupplierId && this.use(SessionUser).isMemberOfBranch;
      this.use(FlashMessages).info(`${capitalize(nameOf([ticket]))}: Off the shift`, {
        ...(isOpen && {
          route: 'browse.jump-to',
          query: { toResource: 'material-transaction', toResourceId: ticket.id },
        }),
      });
    }
  }

  private *unlink(ticket: Ticket): Flow {
    const { status } = ticket;
    if (status === 'submitted' || status === 'accepted')
      yield* saveTicketAction(
        ticket,
        'rejected',
        `Unlink Shift: ${this.props.tenderJobScheduleShiftId ?? ''}`,
      );

    yield* ticket.setTenderJobScheduleShiftTask.perform();
    this.use(BilledLoads).followTask.start(this.props.tenderJobScheduleShiftId, [status, null]);
  }
}
