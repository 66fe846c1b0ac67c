import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { allSettled } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { type Day, dayOf, daysApart } from '@lib/dates/day';
import { addMinutes, minutesBetween, secondsBetween } from '@lib/dates/instant';
import { addDaysInZone, instantAt, timeOf } from '@lib/dates/time-of-day';
import { FlashMessages } from '@platform/flash/flash-messages';
import type {
  ScheduleChangeEntry,
  TimeKind,
} from '@records/plans/changes/job-production-plan-schedule-change';
import { planZone } from '@records/plans/plan-zone';
import { SessionUser } from '@session/user/session-user';
import { type ChangeStep, stepsFor, successMessage } from './schedule-change-rules';
import { ShiftMove } from './shift-move';

export type ChangeKind = TimeKind | 'shifts_only' | 'advanced';

export const TIME_KINDS: readonly { value: TimeKind; label: string }[] = [
  { value: 'both', label: 'Material And Job Site' },
  { value: 'material_site', label: 'Material Site (Only)' },
  { value: 'job_site', label: 'Job Site (Only)' },
];

const INCLUDE = { 'job-production-plan': ['labor-requirements', 'equipment-requirements'] };
const USUAL_START = '07:00';
const WARNING_MS = 10_000;

export interface ScheduleChangeProps {
  plan: RecordOf<'job-production-plan'>;
  /** After every real attempt, also a failed one: part of it may have been stored. */
  afterChange?: (plan: RecordOf<'job-production-plan'>) => void;
  onClose: () => void;
}

/** Moves one plan's starts, or asks the server what such a move would change. */
export class ScheduleChangeForm extends ViewState<ScheduleChangeProps> {
  @tracked accessor timeKind: ChangeKind = 'both';
  @tracked accessor skipUpdateShifts = false;
  @tracked accessor skipUpdateCrewRequirements = false;
  @tracked accessor isKeepingOffset = true;

  @tracked accessor materialSiteStartAt: Date | null = null;
  @tracked accessor jobSiteStartAt: Date | null = null;
  @tracked accessor oldMaterialSiteStartAt: Date | null = null;
  @tracked accessor oldJobSiteStartAt: Date | null = null;

  /** "Shifts Only" and "Advanced" move by a typed amount. */
  @tracked accessor offsetMinutes: number | null = null;
  @tracked accessor advancedTimeKind: TimeKind = 'both';

  /** The last preview; null once a choice has changed. */
  @tracked accessor scheduleChanges: readonly ScheduleChangeEntry[] | null = null;

  #shiftMove: ShiftMove | undefined;

  override setUp(): void {
    this.takeOldTimes();
    this.setTimeKind('both');

    this.watch(
      () => [
        JSON.stringify(this.steps),
        this.offsetMinutes,
        this.skipUpdateShifts,
        this.skipUpdateCrewRequirements,
      ],
      () => {
        this.previewTask.cancelAll();
        this.scheduleChanges = null;
      },
    );
  }

  get timeZoneId(): string {
    return planZone(this.props.plan);
  }

  get options(): { value: ChangeKind; label: string }[] {
    const { requiresMaterials } = this.props.plan;
    const { isAdmin, isMemberOfBranch } = this.use(SessionUser);

    return [
      ...TIME_KINDS.filter(({ value }) => requiresMaterials || value === 'both'),
      ...(requiresMaterials ? [{ value: 'shifts_only' as const, label: 'Shifts Only' }] : []),
      ...(isAdmin || isMemberOfBranch ? [{ value: 'advanced' as const, label: 'Advanced' }] : []),
    ];
  }

  get materialSiteOffsetSeconds(): number {
    return offsetBetween(this.oldMaterialSiteStartAt, this.materialSiteStartAt);
  }

  get jobSiteOffsetSeconds(): number {
    return offsetBetween(this.oldJobSiteStartAt, this.jobSiteStartAt);
  }

  get hasChange(): boolean {
    if (this.timeKind === 'shifts_only') return !!this.offsetMinutes;
    if (this.isSettingJobSiteStart) return !!this.jobSiteStartAt;

    return this.steps.some(({ offsetSeconds }) => offsetSeconds !== 0);
  }

  /** What is proposed for a plan that has no start time yet. */
  get initializedMaterialSiteStartAt(): Date | null {
    const { calculatedMaterialSiteStartAt, startOn } = this.props.plan;
    const usual = startOn ? instantAt(startOn, USUAL_START, this.timeZoneId) : null;

    return calculatedMaterialSiteStartAt ?? this.jobSiteStartAt ?? usual;
  }

  readonly setTimeKind = (kind: ChangeKind): void => {
    this.timeKind = kind;

    if (kind === 'job_site') this.jobSiteStartAt ??= this.materialSiteStartAt;
    else this.jobSiteStartAt = this.oldJobSiteStartAt;

    if (kind !== 'material_site') this.materialSiteStartAt = this.oldMaterialSiteStartAt;
  };

  readonly setMaterialSiteStartAt = (at: Date): void => {
    const { materialSiteStartAt: before, jobSiteStartAt, timeZoneId } = this;

    if (before && jobSiteStartAt && this.timeKind === 'both' && this.isKeepingOffset) {
      this.jobSiteStartAt = addMinutes(jobSiteStartAt, minutesBetween(before, at));
    } else {
      this.updateMaterialSiteStartOn(dayOf(at, timeZoneId));
    }
    this.materialSiteStartAt = at;
  };

  /** Another day takes the job site along, and both keep their times of day. */
  updateMaterialSiteStartOn(day: Day): void {
    const { materialSiteStartAt, jobSiteStartAt, timeZoneId: zone } = this;
    if (!materialSiteStartAt) return;

    const days = daysApart(dayOf(materialSiteStartAt, zone), day);

    this.materialSiteStartAt = addDaysInZone(materialSiteStartAt, days, zone);
    if (jobSiteStartAt && this.timeKind !== 'material_site') {
      this.jobSiteStartAt = addDaysInZone(jobSiteStartAt, days, zone);
    }
  }

  initializeMaterialSiteStartAtAndSaveTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { initializedMaterialSiteStartAt: proposed } = this;
    if (!proposed) return;

    yield* this.warnOfRefusal(function* () {
      yield* saveValues(this.props.plan, { startTime: timeOf(proposed, this.timeZoneId) });

      this.takeOldTimes();
      this.setTimeKind(this.timeKind);
    });
  });

  previewTask = task(this, { policy: 'restartable' }, function* (): Flow {
    this.scheduleChanges = null;

    yield* this.warnOfRefusal(function* () {
      this.scheduleChanges = yield* this.dryRun();
    });
  });

  changeTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { plan, afterChange, onClose } = this.props;
    const isDone = yield* this.warnOfRefusal(() => this.change());

    if (isDone) {
      const isPlain = this.timeKind === 'shifts_only' || this.isSettingJobSiteStart;
      const message = successMessage(
        isPlain ? { skipUpdateShifts: true, skipUpdateCrewRequirements: true } : this,
      );

      yield* this.refresh();
      this.use(FlashMessages).success(message);
    }

    afterChange?.(plan);
    if (isDone) onClose();
  });

  private get isSettingJobSiteStart(): boolean {
    return this.timeKind === 'job_site' && !this.oldJobSiteStartAt;
  }

  private get steps(): ChangeStep[] {
    const { timeKind, advancedTimeKind, offsetMinutes } = this;

    if (timeKind === 'shifts_only') return [];
    if (timeKind === 'advanced')
      return [{ timeKind: advancedTimeKind, offsetSeconds: (offsetMinutes ?? 0) * 60 }];

    return stepsFor(timeKind, this.materialSiteOffsetSeconds, this.jobSiteOffsetSeconds);
  }

  private *dryRun(): Flow<ScheduleChangeEntry[]> {
    if (this.timeKind === 'shifts_only')
      return (yield* this.loadShiftMove()).preview(this.offsetMinutes ?? 0);

    if (this.isSettingJobSiteStart) {
      const after = this.jobSiteStartAt?.toISOString() ?? null;
      return [{ class_name: 'JobProductionPlan', attribute: 'job_site_start_at', before: null, after }];
    }

    const { steps } = this;
    const entries: ScheduleChangeEntry[] = [];

    for (const step of steps) {
      const answered = yield* this.saveScheduleChange(step, { skipPersistence: true });
      entries.push(...answered.filter(({ via }) => steps.length === 1 || via === step.timeKind));
    }
    return entries;
  }

  private *change(): Flow {
    if (this.timeKind === 'shifts_only')
      return yield* (yield* this.loadShiftMove()).save(this.offsetMinutes ?? 0);
    if (this.isSettingJobSiteStart) return yield* this.updateJobSiteStartAt();

    let isPartlyStored = false;

    try {
      for (const step of this.steps) {
        yield* this.saveScheduleChange(step, { skipPersistence: false });
        isPartlyStored = true;
      }
    } catch (failure) {
      // A retry must start from where the plan now stands, or the stored step would be made twice.
      if (isPartlyStored) {
        yield* this.refresh();
        this.takeOldTimes();
      }
      throw failure;
    }
  }

  private *saveScheduleChange(step: ChangeStep, mode: { skipPersistence: boolean }) {
    const { skipUpdateShifts, skipUpdateCrewRequirements } = this;
    const values = { ...step, ...mode, skipUpdateShifts, skipUpdateCrewRequirements };

    const change = this.use(Store).create('job-production-plan-schedule-change');
    yield* saveValues(change, { ...values, jobProductionPlanId: this.props.plan.id }, { include: [INCLUDE] });

    return change.scheduleChanges;
  }

  private *updateJobSiteStartAt(): Flow {
    const { jobSiteStartAt, timeZoneId } = this;
    const { plan } = this.props;
    if (!jobSiteStartAt) return;

    const day = dayOf(jobSiteStartAt, timeZoneId);

    yield* saveValues(plan, {
      explicitJobSiteStartOn: day,
      explicitJobSiteStartTime: timeOf(jobSiteStartAt, timeZoneId),
      ...(!plan.startTime && { startOn: day }),
    });
  }

  private *loadShiftMove(): Flow<ShiftMove> {
    return (this.#shiftMove ??= new ShiftMove(yield* this.queryShifts()));
  }

  private queryShifts() {
    return this.use(QueryAll).perform('job-schedule-shift', {
      filter: { 'job-production-plan': this.props.plan.id },
    });
  }

  /** The change stands whether or not these answer. */
  private *refresh(): Flow {
    const { plan } = this.props;
    const summary = this.use(JobProductionPlanSummaryService);

    yield* allSettled<unknown>([
      plan.reload(),
      this.queryShifts(),
      summary.fetchJobProductionPlanSummaryTask.perform(plan.id),
      summary.fetchJobScheduleShiftsTask.perform(plan.id),
      summary.fetchJobProductionPlanReadOnlyCrewRequirementsTask.perform(plan.id),
    ]);
  }

  private takeOldTimes(): void {
    const { startTime, startAt, jobSiteStartAt } = this.props.plan;

    this.oldMaterialSiteStartAt = startTime ? (startAt ?? null) : null;
    this.oldJobSiteStartAt = jobSiteStartAt ?? null;
  }

  /** Answers whether the work went through. */
  private *warnOfRefusal(work: (this: this) => Flow): Flow<boolean> {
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

function offsetBetween(old: Date | null, chosen: Date | null): number {
  return old && chosen ? Math.round(secondsBetween(old, chosen)) : 0;
}
