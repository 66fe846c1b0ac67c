import { errorObjectsOf, isOutage, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { waitUntil } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { addHours } from '@lib/dates/instant';
import { formatJobLabel } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { UiStorage } from '@platform/storage/ui-storage';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { isEndedTenderStatus } from '@records/tenders/tender-statuses';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';

const STORAGE_KEY = 'asyncDriverAssignments';
const CHECKS_PER_BRACKET = 10;
const PAUSES_MS = [5000, 30_000, 120_000, 300_000];
const LAST_PAUSE_MS = 1_800_000;

interface Assignment {
  jobScheduleShiftId: string;
  /** The trucker of the driver and the trailer. If another trucker gets the shift, they are not assigned. */
  truckerId?: Maybe<string>;
  driverId?: Maybe<string>;
  trailerId?: Maybe<string>;
  autoAcceptTender: boolean;
}

interface QueuedAssignment extends Assignment {
  /** The user who queued the assignment. Everybody who uses this browser shares its storage. */
  userId?: string | null;
  createdAt: string;
  pollingBracketIndex?: number;
}

/**
 * Holds the driver and the trailer for a shift whose tender no trucker has accepted yet, and assigns them once one has.
 * Either may be missing. The queue survives a reload. Each shift is checked often at first, and then more and more rarely.
 */
export class AsyncDriverAssigner extends Service {
  readonly #pollSchedulers = new Map<string, Run<void>>();

  /** Replaces what was queued for the same shift. */
  addShiftAssignment(assignment: Assignment): void {
    const { userId } = this.use(SessionUser);
    const entry = { ...assignment, userId, createdAt: this.use(Clock).now().toISOString() };

    this.#store(entry.jobScheduleShiftId, entry);
    this.#schedule(entry);
  }

  removeShiftFromStorage(jobScheduleShiftId: string): void {
    this.#store(jobScheduleShiftId);
    this.#pollSchedulers.get(jobScheduleShiftId)?.cancel();
    this.#pollSchedulers.delete(jobScheduleShiftId);
  }

  /** Takes up what the user had queued, once they are signed in. The server would refuse it to anybody else. */
  resumeTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { id } = yield* waitUntil(() => this.use(SessionUser).user);
    for (const entry of this.#entries) if ((entry.userId ?? id) === id) this.#schedule(entry);
  });

  /** Returns whether the entry is done with: assigned, refused, or without a tender to wait for. */
  checkTenderAcceptanceTask = task(this, function* (entry: Assignment): Flow<boolean> {
    try {
      return yield* this.#assignIfAccepted(entry);
    } catch (failure) {
      if (!(failure instanceof ServerError)) throw failure;
      if (isOutage(failure)) return false;

      return this.#giveUp(entry, errorObjectsOf(failure)[0]?.detail ?? 'The server refused it.');
    }
  });

  get #entries(): QueuedAssignment[] {
    return this.use(UiStorage).get<QueuedAssignment[]>(STORAGE_KEY) ?? [];
  }

  #store(shiftId: string, ...entry: QueuedAssignment[]): void {
    const others = this.#entries.filter(({ jobScheduleShiftId }) => jobScheduleShiftId !== shiftId);
    this.use(UiStorage).set(STORAGE_KEY, [...others, ...entry]);
  }

  #schedule({ jobScheduleShiftId: shiftId, pollingBracketIndex = 0 }: QueuedAssignment): void {
    const attempts = CHECKS_PER_BRACKET * Math.max(0, pollingBracketIndex - 1);

    this.#pollSchedulers.get(shiftId)?.cancel();
    this.#pollSchedulers.set(
      shiftId,
      unlinked(() => spawn(this, () => this.#poll(shiftId, attempts))),
    );
  }

  *#poll(shiftId: string, earlierAttempts: number): Flow {
    let attempts = earlierAttempts;
    let isDone = false;
    const bracket = () => Math.floor(attempts / CHECKS_PER_BRACKET);
    const every = () => PAUSES_MS[bracket()] ?? LAST_PAUSE_MS;

    yield* poll(this, { every, startsAtOnce: true, until: () => isDone }, function* () {
      // Another tab may have completed or removed this entry.
      const entry = this.#entries.find(({ jobScheduleShiftId }) => jobScheduleShiftId === shiftId);

      if (entry) {
        attempts++;
        if (entry.pollingBracketIndex !== bracket())
          this.#store(shiftId, { ...entry, pollingBracketIndex: bracket() });
      }
      isDone = !entry || (yield* this.checkTenderAcceptanceTask.perform(entry));
    });

    this.#pollSchedulers.delete(shiftId);
    this.removeShiftFromStorage(shiftId);
  }

  *#assignIfAccepted(entry: Assignment): Flow<boolean> {
    const store = this.use(Store);
    const shift = yield* store.find('job-schedule-shift', entry.jobScheduleShiftId, {
      include: [
        'job.job-production-plan',
        { 'tender-job-schedule-shifts': ['tender.seller', 'seller-operations-contact', 'trailer'] },
      ],
      reload: true,
    });
    if (shift.cancelledAt) return this.#giveUp(entry, 'The shift was cancelled.');

    const offers = shift.tenderJobScheduleShifts.filter(({ isBrokerShift }) => isBrokerShift);
    const standing = offers.filter(
      (offer) => isStanding(offer) && (!entry.truckerId || offer.tender?.sellerId === entry.truckerId),
    );
    if (offers.length > 0 && standing.length === 0)
      return this.#giveUp(entry, 'The tender was rejected or withdrawn.');

    const accepted = standing.find(({ tender }) => tender?.isAccepted);
    const offer =
      accepted ?? (entry.autoAcceptTender && standing.find(({ tender }) => tender?.status === 'offered'));
    if (!offer) {
      const endAt = shift.endAt ?? (shift.startAt && addHours(shift.startAt, USUAL_SHIFT_HOURS));
      return (
        !!endAt &&
        endAt < this.use(Clock).now() &&
        this.#giveUp(entry, 'The shift is over, and no trucker has accepted it.')
      );
    }

    if (!accepted) yield* saveValues(store.create('tender-acceptance', { tender: offer.tender }));

    const { driverId, trailerId } = entry;
    // A trucker who accepts late has often assigned a driver already, and that driver may be on the way.
    if (driverId && offer.driver && offer.driver.id !== driverId)
      return this.#giveUp(
        entry,
        `The trucker has put ${offer.driver.name ?? 'another driver'} on the shift.`,
      );

    const truck = {
      ...(driverId && !offer.driver && { sellerOperationsContactId: driverId }),
      ...(trailerId && !offer.trailerId && { trailerId }),
    };
    if (!isEmptyObject(truck)) yield* saveValues(offer, truck);

    const assigned = driverId ? 'driver' : trailerId && 'trailer';
    this.use(FlashMessages).success(
      `The tender was accepted${assigned ? `, and the ${assigned} has been assigned` : ''}.`,
      { label: this.#nameOf(entry) },
    );
    const planId = shift.job?.jobProductionPlanId;
    if (planId) this.use(JobProductionPlanSummaryService).fetchJobScheduleShiftsTask.start(planId);

    return true;
  }

  /** This may happen hours later, while the user looks at another page. So the notice names the shift, and stays until it is closed. */
  #giveUp(entry: Assignment, reason: string): true {
    const news = entry.driverId ? 'A waiting driver was not assigned' : 'A waiting truck was not booked';
    this.use(FlashMessages).warning(reason, {
      label: joinPresent([news, this.#nameOf(entry)], ': '),
      sticky: true,
    });
    return true;
  }

  #nameOf({ jobScheduleShiftId }: Assignment): string {
    const shift = this.use(Store).peek('job-schedule-shift', jobScheduleShiftId);
    const { formatWhen } = this.use(DateTimeFormatter);

    return joinPresent(
      [
        formatJobLabel(shift?.jobProductionPlan),
        shift && formatWhen(shift.startAt, { timeZone: zoneOf(shift) }),
      ],
      ', ',
    );
  }
}

function isStanding({ cancelledAt, tender }: RecordOf<'tender-job-schedule-shift'>): boolean {
  return !cancelledAt && !isEndedTenderStatus(tender?.status);
}
