import { errorObjectsOf, refusal, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Work } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { isSameInstant } from '@lib/dates/compare-dates';
import { type Day, dayOf } from '@lib/dates/day';
import { addClockSeconds } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { uniq } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type {
  ScheduleChangeEntry,
  TimeKind,
} from '@records/plans/changes/job-production-plan-schedule-change';
import { workSoFar } from '@records/plans/delivered-quantity';
import { startingAt } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { ChosenStarts } from './chosen-starts';
import { loadDoubleBookings } from './double-bookings';
import {
  type CrewPlace,
  keepLostPlaces,
  namesOfLostPlaces,
  releasePlaces,
  tellOfKeptPlaces,
} from './lost-places';
import { PlanRescheduling } from './plan-rescheduling';
import { type FormerStart, reopenCheckIns, startBeforeMove } from './reopen-check-ins';
import {
  type ChangeKind,
  type ChangeStep,
  kindsOffered,
  type SkipChoices,
  stepsFor,
  successMessage,
} from './schedule-change-rules';

const WARNING_MS = 10_000;

const NOTHING_ELSE_MOVES: SkipChoices = { skipUpdateShifts: true, skipUpdateCrewRequirements: true };

export interface ScheduleChangeProps {
  plan: RecordOf<'job-production-plan'>;
  /** A new start at the material site, which the dialog opens with. */
  startAt?: Date;
  /** Called after every real attempt, also a failed one, because the server may have stored a part of it. */
  afterChange?: (plan: RecordOf<'job-production-plan'>) => void;
  onClose: () => void;
}

/** Moves one plan's starts, or asks the server what such a move would change. */
export class ScheduleChangeForm extends ViewState<ScheduleChangeProps> {
  @tracked accessor timeKind: ChangeKind = 'both';
  @tracked accessor skipUpdateShifts = false;
  @tracked accessor skipUpdateCrewRequirements = false;

  /** "Shifts Only" and "Advanced" move by this number of minutes. */
  @tracked accessor offsetMinutes: number | null = null;
  @tracked accessor advancedTimeKind: TimeKind = 'both';

  /** The result of the last preview. Null once the user has changed a choice. */
  @tracked accessor scheduleChanges: readonly ScheduleChangeEntry[] | null = null;
  /** The people whom the last preview found booked or away at the new time. */
  @tracked accessor losses: readonly string[] = [];

  readonly starts = new ChosenStarts(this);
  private readonly rescheduling = new PlanRescheduling(this.plan);

  override setUp(): void {
    this.startAfresh();
    if (this.props.startAt) this.starts.propose(this.props.startAt);

    this.watch(
      () =>
        JSON.stringify([
          this.steps,
          this.skips,
          this.offsetMinutes,
          this.firstJobSiteStartAt,
          this.advancedStart,
        ]),
      () => {
        this.previewTask.cancelAll();
        this.scheduleChanges = null;
        this.losses = [];
      },
    );
  }

  get plan(): RecordOf<'job-production-plan'> {
    return this.props.plan;
  }

  get timeZoneId(): Zone {
    return zoneOf(this.plan);
  }

  get options(): { value: ChangeKind; label: string }[] {
    return kindsOffered(!!this.plan.requiresMaterials, this.use(SessionUser).isMemberOfBranch);
  }

  get hasChange(): boolean {
    if (this.timeKind === 'shifts_only') return !!this.offsetMinutes;

    return !!this.firstJobSiteStartAt || this.steps.some(({ offsetSeconds }) => offsetSeconds !== 0);
  }

  /** The work on the plan's present day, if the plan would leave that day. */
  get workMoved(): string {
    return this.leavesDay ? workSoFar(this.plan, this.use(Clock).now()) : '';
  }

  get leavesLineup(): boolean {
    return this.leavesDay && !!this.plan.lineupJobProductionPlan;
  }

  private get leavesDay(): boolean {
    const { plan, timeZoneId } = this;
    const startAt = plan.startAt ?? plan.jobSiteStartAt;

    return this.steps.some(
      ({ offsetSeconds }) =>
        startAt &&
        dayOf(addClockSeconds(startAt, offsetSeconds, timeZoneId), timeZoneId) !== dayOf(startAt, timeZoneId),
    );
  }

  readonly setTimeKind = (kind: ChangeKind): void => {
    this.timeKind = kind;
    this.starts.restoreFor(kind);
  };

  initializeMaterialSiteStartAtAndSaveTask = task(this, { policy: 'drop' }, function* (): Flow {
    const proposed = this.starts.initializedMaterialSiteStartAt;
    if (!proposed) return;

    yield* this.warnOfRefusal(function* () {
      yield* saveValues(this.plan, startingAt(this.plan, proposed));

      this.startAfresh();
      this.props.afterChange?.(this.plan);
    });
  });

  previewTask = task(this, { policy: 'restartable' }, function* (): Flow {
    this.scheduleChanges = null;

    yield* this.warnOfRefusal(function* () {
      this.scheduleChanges = yield* this.dryRun();
    });
  });

  changeTask = task(this, { policy: 'drop' }, function* (): Flow {
    const movesOneThing = this.timeKind === 'shifts_only' || !!this.firstJobSiteStartAt;
    const message = successMessage(movesOneThing ? NOTHING_ELSE_MOVES : this.skips);
    const former = startBeforeMove(this.plan);
    // This goes on after the user has left the page. Otherwise a plan could move without its crew.
    const isDone = yield* this.warnOfRefusal(() =>
      toTheEnd(this, function* () {
        const kept = yield* this.changeInOrder();
        yield* this.rescheduling.refresh();
        tellOfKeptPlaces(this, kept);
        yield* reopenCheckIns(this.plan, former, this.dayOfShifts(former));
      }),
    );

    if (isDone) this.use(FlashMessages).success(message);

    this.props.afterChange?.(this.plan);
    if (isDone) this.props.onClose();
  });

  /** The day of the shifts after the change. It is the plan's new day, unless only the plan or only the shifts move. */
  private dayOfShifts({ startOn, startAt }: FormerStart): Maybe<Day> {
    const { plan, timeKind, skipUpdateShifts, offsetMinutes, timeZoneId } = this;
    if (timeKind === 'shifts_only')
      return startAt && dayOf(addClockSeconds(startAt, (offsetMinutes ?? 0) * 60, timeZoneId), timeZoneId);

    return skipUpdateShifts ? startOn : plan.startOn;
  }

  private get skips(): SkipChoices {
    const { skipUpdateShifts, skipUpdateCrewRequirements } = this;

    return { skipUpdateShifts, skipUpdateCrewRequirements };
  }

  /** If the plan has no job-site start, there is nothing to move. The chosen start is then saved as its first one. */
  private get firstJobSiteStartAt(): Date | null {
    return this.timeKind === 'job_site' && !this.starts.oldJobSiteStartAt ? this.starts.jobSiteStartAt : null;
  }

  private get steps(): ChangeStep[] {
    const { timeKind, advancedTimeKind, offsetMinutes, starts } = this;

    if (timeKind === 'shifts_only') return [];
    if (timeKind === 'advanced')
      return [{ timeKind: advancedTimeKind, offsetSeconds: (offsetMinutes ?? 0) * 60 }];

    return stepsFor(timeKind, starts.materialSiteOffsetSeconds, starts.jobSiteOffsetSeconds);
  }

  private startAfresh(): void {
    this.starts.takeOldTimes();
    this.starts.restoreFor('both');
  }

  private *dryRun(): Flow<readonly ScheduleChangeEntry[]> {
    const { rescheduling, firstJobSiteStartAt } = this;

    if (this.timeKind === 'shifts_only')
      return (yield* rescheduling.loadShiftMove()).preview(this.offsetMinutes ?? 0);

    if (firstJobSiteStartAt) {
      const after = firstJobSiteStartAt.toISOString();
      return [{ class_name: 'JobProductionPlan', attribute: 'job_site_start_at', before: null, after }];
    }

    const { entries, changes } = yield* rescheduling.dryRun(this.steps, this.skips);
    const losses: string[] = [];
    for (const change of changes) losses.push(...(yield* namesOfLostPlaces(change)));
    this.losses = uniq(losses);
    return entries;
  }

  /** Returns the places of people who stay on the crew although they are booked or away at the new time. */
  private *changeInOrder(): Flow<readonly CrewPlace[]> {
    const { rescheduling, firstJobSiteStartAt } = this;

    if (this.timeKind === 'shifts_only') {
      yield* (yield* rescheduling.loadShiftMove()).save(this.offsetMinutes ?? 0);
      return [];
    }
    if (firstJobSiteStartAt) {
      yield* rescheduling.updateJobSiteStartAt(firstJobSiteStartAt, this.timeZoneId);
      return [];
    }

    yield* this.catchUp();

    const steps = this.steps.filter(({ offsetSeconds }) => offsetSeconds !== 0);
    const { changes } = yield* rescheduling.dryRun(steps, this.skips);
    const kept: CrewPlace[] = [];
    const bookedTwice: CrewPlace[] = [];
    for (const change of changes) {
      bookedTwice.push(...(yield* loadDoubleBookings(change)));
      kept.push(...(yield* keepLostPlaces(change)));
    }

    for (const [storedCount, step] of steps.entries()) {
      try {
        const values = { ...step, ...this.skips, skipPersistence: false };
        yield* rescheduling.saveScheduleChange(values);
      } catch (failure) {
        // The first step is stored. A retry must begin from there, or it would make that step twice.
        if (storedCount > 0) {
          yield* rescheduling.refresh();
          this.starts.takeOldTimes();
        } else yield* releasePlaces(kept);
        throw failure;
      }
    }
    return [...kept, ...bookedTwice];
  }

  /** Reads where the plan is now. A colleague may have moved it. */
  private *catchUp(): Flow {
    const before = this.advancedStart;
    yield* this.plan.reload();
    this.starts.catchUp();

    const after = this.advancedStart;
    // Two colleagues may put a plan off by the same 60 minutes, and it would start two hours later.
    if (this.timeKind === 'advanced' && before && after && !isSameInstant(before, after))
      throw refusal(this.movedTo(after));
  }

  private movedTo(start: Date): string {
    const when = this.use(DateTimeFormatter).formatWhen(start, { timeZone: this.timeZoneId });

    return `The plan has moved meanwhile, to ${when}. Change it again if you still mean to.`;
  }

  /** The start by which `catchUp` sees whether "Advanced" has moved the plan. */
  private get advancedStart(): Date | null {
    const { oldMaterialSiteStartAt, oldJobSiteStartAt } = this.starts;

    return (this.advancedTimeKind === 'job_site' ? null : oldMaterialSiteStartAt) ?? oldJobSiteStartAt;
  }

  /** Returns true if the work went through. If the server refuses, it shows the reasons and returns false. */
  private *warnOfRefusal(work: (this: this) => Work<void>): Flow<boolean> {
    try {
      yield* work.call(this);
      return true;
    } catch (failure) {
      if (!(failure instanceof ServerError)) throw failure;

      for (const { detail } of errorObjectsOf(failure)) {
        this.use(FlashMessages).warning(detail, { timeout: WARNING_MS });
      }
      return false;
    }
  }
}
