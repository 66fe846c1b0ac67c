import type { ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import type { Loadable } from '@core/tasks/loadable';
import { type Flow, isPolling, unlinked } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all, allSettled, race, settled, sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { startPoll } from '@data/polling/poll';
import type { AcceptedShift } from '@features/shifts/moved/records/accepted-shift';
import { pickByDate, sortByDate } from '@lib/dates/compare-dates';
import { type Day, dayOf } from '@lib/dates/day';
import { formatInZone } from '@lib/dates/format-in-zone';
import { formatJobLabel } from '@lib/labels/job-labels';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Page } from '@platform/page/page';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { Entries } from '@ui/inputs/entries';
import { compareShallow } from 'mobx';
import { DRIVER_DAY_INCLUDES, SHIFT_INCLUDES, TICKET_INCLUDES } from './day-includes';
import { fetchDialogs } from './dialogs';
import { describeMove, loadPutOffShifts } from './put-off-shifts';
import type { DayBroadcast, DayShift, DriverDay } from './records/active-driver-day';
import type { DayTicket } from './records/driver-day-tickets';
import { isFinished, isHandedIn, isShownOnOtherDays, isUnderWay, periodUnderWay } from './under-way';

const SHIFT = 'active-driver-day.tender-job-schedule-shift';
const POLLING_INTERVAL = 60_000;
const NEW_SHIFT_NOTICE_MS = 20_000;

/** After this, the page shows the shifts without their tickets and other details. */
const MAX_WAIT_FOR_DETAILS_MS = 5000;

const lossOf = ({ id }: { id: string }) => `loss of shift ${id}`;

const idsOf = (records: readonly { id: string }[]) => records.map(({ id }) => id);

/** A poll without changes redraws nothing, because the page keeps its list. */
const keepIfSame = <T>(held: readonly T[], loaded: readonly T[]) =>
  compareShallow(held, loaded) ? held : loaded;

export interface ActiveDayProps {
  date: Day;
  driverId: string;
  /** Also shows a shift of yesterday or tomorrow, if it is under way or the driver can check in. */
  showsUnderWay?: boolean;
  /** Called when the driver returns to the phone, unless a shift of this day is under way or something is unsaved. */
  onReturn?: () => void;
}

/**
 * Loads one driver's day, and polls for changes. For another date or driver, make a new one, so that a late response cannot
 * show the old day.
 */
export class ActiveDay extends ViewState<ActiveDayProps> implements Loadable<readonly DayShift[]> {
  @tracked accessor tenderJobScheduleShifts: readonly DayShift[] = [];
  @tracked accessor driverDays: readonly DriverDay[] = [];
  @tracked accessor haveCommentsLoaded = false;
  @tracked private accessor tickets: readonly DayTicket[] = [];
  @tracked private accessor broadcasts: readonly DayBroadcast[] = [];
  private shiftsOfDay: readonly DayShift[] = [];
  private shiftsUnderWay: readonly DayShift[] = [];

  /** The shift to which the driver has checked in last. Like `finishedShifts`, this is set only by `arrange`. */
  @tracked private accessor firstShift: DayShift | undefined;
  @tracked private accessor finishedShifts: readonly DayShift[] = [];
  private readonly queryAll = this.use(QueryAll);
  private readonly entries = new Map<string, Entries>();

  private readonly load: ComputedTask<void> = computedTask(
    this,
    () => null,
    function* (): Flow {
      const ofDay = yield* this.queryShifts(this.props.date);
      // Removes "no longer yours" if the office has given the shift back. Otherwise, the driver could go home.
      for (const shift of ofDay) this.use(FlashMessages).withdraw(lossOf(shift));
      const isFirst = !this.load.isLoaded;
      if (!isFirst)
        this.announceNewShifts(ofDay.filter((shift) => !this.tenderJobScheduleShifts.includes(shift)));
      // The driver's own refusal loads the day again, and needs no notice.
      if (isPolling()) this.announceLostShifts(this.shiftsOfDay.filter((shift) => !ofDay.includes(shift)));
      this.shiftsOfDay = ofDay;
      yield* this.mergeShiftsAndLoadDetails();

      if (isFirst) fetchDialogs();
    },
  );

  /**
   * Finds shifts of other days that the driver works on now. After midnight, last night's shift belongs to yesterday. Late in
   * the evening, the next one may belong to tomorrow, or to a time zone further east. The day's own shifts do not wait for
   * this.
   */
  readonly searchUnderWay: ComputedTask<void> = computedTask(
    this,
    () => null,
    function* (): Flow {
      const underWay = yield* this.queryShiftsUnderWay();
      if (compareShallow(this.shiftsUnderWay, underWay)) return;

      this.shiftsUnderWay = underWay;
      yield* this.mergeShiftsAndLoadDetails();
    },
  );

  /** Loads the shifts that were moved to a later day. Loads them again when the day's shifts change. */
  readonly putOff: ComputedTask<readonly AcceptedShift[]> = computedTask(
    this,
    () => this.tenderJobScheduleShifts.map(({ id }) => id),
    function* (): Flow<readonly AcceptedShift[]> {
      const putOff = yield* loadPutOffShifts(this, this.props, this.shiftsOfDay);
      const known = this.putOff.value;
      if (known) this.announceMoves(putOff.filter((shift) => !known.includes(shift)));
      return putOff;
    },
  );

  private *mergeShiftsAndLoadDetails(): Flow {
    const assigned = uniq([...this.shiftsOfDay, ...this.shiftsUnderWay]);
    const shifts = [...assigned, ...this.reassignedWhileTyping(assigned)];
    if (!this.value) this.arrange(shifts);
    this.tenderJobScheduleShifts = keepIfSame(this.tenderJobScheduleShifts, shifts);

    // If no shift is left, the driver days are cleared too, because they now belong to another driver.
    if (assigned.length === 0) this.driverDays = keepIfSame(this.driverDays, []);
    const loadingDetails = unlinked(() => this.fetchDetailsTask.perform(assigned));
    yield* race([settled(loadingDetails), sleep(MAX_WAIT_FOR_DETAILS_MS)]);
  }

  private readonly fetchDetailsTask = task(
    this,
    { policy: 'keepLatest' },
    function* (assigned: readonly DayShift[]): Flow {
      yield* all([
        ...(assigned.length > 0 ? [this.fetchActiveDriverDayTask.perform(assigned)] : []),
        ...(this.tenderJobScheduleShifts.length > 0 ? [this.fetchTicketsTask.perform()] : []),
      ]);
    },
  );

  private *queryShiftsUnderWay(): Flow<readonly DayShift[]> {
    const { date, driverId, showsUnderWay } = this.props;
    if (!showsUnderWay) return [];

    const now = this.use(Clock).now();
    const candidates = yield* this.queryAll.perform(SHIFT, {
      filter: {
        'seller-operations-contact': driverId,
        ...periodUnderWay(now),
      },
      include: 'time-cards',
    });
    const dates = candidates
      .filter((shift) => isShownOnOtherDays(shift, now))
      .map((shift) => shift.startAt && dayOf(shift.startAt, zoneOf(shift)));
    const otherDays = uniq(compact(dates)).filter((each) => each !== date);
    const shifts = (yield* all(otherDays.map((each) => this.queryShifts(each)))).flat();

    return shifts.filter((shift) => isShownOnOtherDays(shift, now));
  }

  /** If this fails, the shifts still show with the error, because the driver can check in without it. */
  readonly fetchActiveDriverDayTask = task(
    this,
    { captureErrors: { prefix: 'day' } },
    function* (assigned: readonly DayShift[]): Flow {
      const days = yield* this.queryAll.perform('active-driver-day.trucker-shift-set', {
        filter: { shifts: idsOf(assigned).join(',') },
        include: DRIVER_DAY_INCLUDES.join(','),
        sort: 'id',
      });
      this.driverDays = keepIfSame(this.driverDays, days);
      this.fetchCommentsForDriverDaysTask.start();

      const shifts = days.flatMap((day) => day.peek('tenderJobScheduleShifts'));
      const planIds = uniq(compact(shifts.map((shift) => shift.job?.jobProductionPlanId)));
      const broadcasts =
        planIds.length === 0
          ? []
          : yield* this.queryAll.perform('active-driver-day.job-production-plan-broadcast-message', {
              filter: { jobProductionPlan: planIds.join(',') },
              include: 'created-by',
            });
      this.broadcasts = keepIfSame(this.broadcasts, broadcasts);
    },
  );

  /** If this fails, the shifts still show with the error, because the driver can check in without tickets. */
  readonly fetchTicketsTask = task(
    this,
    { policy: 'enqueue', captureErrors: { prefix: 'tickets' } },
    function* (): Flow<true> {
      const tickets = yield* this.queryAll.perform('driver-day.active.material-transaction', {
        filter: { tender_job_schedule_shift: idsOf(this.tenderJobScheduleShifts).join(',') },
        include: TICKET_INCLUDES,
        sort: 'transaction-at',
      });
      this.tickets = keepIfSame(this.tickets, tickets);

      return true;
    },
  );

  readonly fetchCommentsForDriverDaysTask = task(
    this,
    { policy: 'enqueue', captureErrors: { prefix: 'comments' } },
    function* (): Flow {
      if (this.driverDays.length === 0) return;

      yield* this.queryAll.perform('comment', {
        filter: { commentable: `TruckerShiftSet|${idsOf(this.driverDays).join('+')}` },
        include: 'file-attachments,created-by,commentable',
      });
      this.haveCommentsLoaded = true;
    },
  );

  override setUp(): void {
    startPoll(this, { every: POLLING_INTERVAL }, () => {
      this.retry();
      return allSettled([this.load.wait(), this.searchUnderWay.wait()]);
    });
    this.watch(
      () => this.use(Page).isHidden,
      (isHidden) => {
        if (isHidden) return;
        if (this.use(UnsavedWork).isEmpty) this.arrange(this.tenderJobScheduleShifts);
        if (!this.isAtWorkOrTyping) this.props.onReturn?.();
      },
    );
  }

  private get isAtWorkOrTyping(): boolean {
    const now = this.use(Clock).now();
    return this.shiftsOfDay.some((shift) => isUnderWay(shift, now)) || !this.use(UnsavedWork).isEmpty;
  }

  /**
   * Puts the shift that the driver is on first, and finished ones last. Otherwise, the driver would read "Nothing more to do" between two
   * shifts. Call this only when the driver opens the page or returns to it, because the cards must not move while a finger is on one.
   */
  private arrange(shifts: readonly DayShift[]): void {
    const now = this.use(Clock).now();
    const finished = shifts.filter((shift) => isFinished(shift, now));
    this.finishedShifts = finished;
    this.firstShift = pickByDate(
      shifts.filter((shift) => !finished.includes(shift)),
      ({ readyToWorkServiceEvent: event }) => event?.occurredAt,
      'latest',
    );
  }

  /** The shifts by start time, but see `arrange`. Undefined until it is certain that there are none. */
  get value(): readonly DayShift[] | undefined {
    const [isLoaded, isSearched] = [this.load.isLoaded, this.searchUnderWay.isLoaded];
    const { tenderJobScheduleShifts: shifts, firstShift, finishedShifts } = this;
    if (!isLoaded || (shifts.length === 0 && !isSearched)) return undefined;

    return sortBy(
      shifts,
      (shift) => shift !== firstShift,
      (shift) => finishedShifts.includes(shift),
      'startAt',
      // If a cancelled shift was offered to the driver again, both start at the same time. The cancelled one comes last. Otherwise, the
      // driver would read "Do not report for it." first, and stay at home.
      ({ cancelledAt }) => !!cancelledAt,
    );
  }

  get isLoading(): boolean {
    return this.load.isLoading || (this.load.isLoaded && this.searchUnderWay.isLoading);
  }

  get errors(): readonly ErrorObject[] {
    const { errors } = this.load;
    return errors.length > 0 || this.value ? errors : this.searchUnderWay.errors;
  }

  readonly reloadDriverDay = (): void => {
    this.load.retry();
    this.searchUnderWay.retry();
    if (this.putOff.errors.length > 0) this.putOff.retry();
  };
  readonly retry = this.reloadDriverDay;

  /** The messages for everybody, and those that name the signed-in user. Hidden ones are left out. */
  get broadcastMessages(): DayBroadcast[] {
    const { userId } = this.use(SessionUser);

    return sortByDate(
      this.broadcasts.filter(
        ({ isHidden, userIds }) => !isHidden && (!userIds?.length || userIds.some((id) => id === userId)),
      ),
      'createdAt',
    );
  }

  ticketsOf(shifts: readonly { id: string }[]): DayTicket[] {
    return this.tickets.filter(
      (ticket) =>
        isListed(ticket) &&
        !ticket.isInvalidated &&
        shifts.some(({ id }) => id === ticket.tenderJobScheduleShiftId),
    );
  }

  /** The values that the driver has typed for a shift and not saved yet. */
  entriesOf(shift: DayShift): Entries {
    const entries = this.entries.get(shift.id) ?? new Entries();
    this.entries.set(shift.id, entries);

    return entries;
  }

  private queryShifts(date: Day) {
    return this.queryAll.perform(SHIFT, {
      filter: { seller_operations_contact: this.props.driverId, start_date: date },
      meta: { tender_job_schedule_shift: 'position_in_planned_loadout', job: 'contacts' },
      include: SHIFT_INCLUDES,
    });
  }

  /**
   * Returns shifts that the office has given to somebody else while the driver was typing into them. They stay until that is
   * saved.
   */
  private reassignedWhileTyping(assigned: readonly DayShift[]): DayShift[] {
    return this.tenderJobScheduleShifts.filter(
      (shift) => !assigned.includes(shift) && this.entriesOf(shift).hasChanges,
    );
  }

  private announceNewShifts(added: readonly DayShift[]): void {
    for (const shift of added) {
      const start = formatInZone(shift.startAt, 'LT z', zoneOf(shift));

      this.use(FlashMessages).success(`A new shift starting at ${start} has been added to your driver day.`, {
        label: formatJobLabel(shift.jobProductionPlan),
        sound: true,
        timeout: NEW_SHIFT_NOTICE_MS,
      });
    }
  }

  private announceMoves(shifts: readonly AcceptedShift[]): void {
    for (const shift of shifts)
      this.use(FlashMessages).warning(describeMove(shift, this.props.date), {
        sound: true,
        timeout: NEW_SHIFT_NOTICE_MS,
      });
  }

  /** The driver may be on the way. Shifts that were moved to another day have a notice of their own. */
  private announceLostShifts(gone: readonly DayShift[]): void {
    for (const shift of gone) {
      const isStillOwn = !shift.isDestroyed && shift.sellerOperationsContactId === this.props.driverId;
      if (isStillOwn || shift.cancelledAt || shift.timeCards.some(isHandedIn)) continue;

      // With its day, because the notice may still be open on the next morning, when another shift starts at the same time.
      const start = formatInZone(shift.startAt, 'dddd [at] LT z', zoneOf(shift));
      this.use(FlashMessages).warning(`The shift starting on ${start} is no longer yours.`, {
        label: formatJobLabel(shift.jobProductionPlan),
        subject: lossOf(shift),
        sound: true,
        sticky: true,
      });
    }
  }
}

export interface DayProps {
  day: ActiveDay;
}

export interface DayShiftProps extends DayProps {
  shift: DayShift;
}

export interface DriverDayProps extends DayProps {
  driverDay: DriverDay;
}
