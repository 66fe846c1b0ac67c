import { cached } from '@core/reactive/cached';
import { lazy } from '@core/reactive/lazy';
import type { App } from '@core/services/app';
import { meta } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { WireResource } from '@data/server/document';
import { Store } from '@data/store/store';
import { addHours } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { formatJobName } from '@lib/labels/job-labels';
import { sortBy } from '@lib/lists/sort-by';
import { safeDivide } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { estimateDrivingMinutes, offerDrivingMinutes, updateDrivingMinutes } from './driving-minutes';
import { isCancellable } from './is-cancellable';
import { estimateMargin, type MarginEstimate } from './margin-estimate';
import { defaultDensity } from './materials/default-density';
import { tonsOfMaterial } from './materials/planned-materials';
import { planAttributes } from './plan-attributes';
import type { PlanMeta } from './plan-meta';
import { planRelationships } from './plan-relationships';
import { computeStartAt, isNightJob, startTimeOnDayOf } from './plan-start';
import { planRules } from './plan-validations';
import {
  goalProductionAsOf,
  productiveSegmentAt,
  segmentProductionAsOf,
} from './segments/planned-production';
import { type Rundown, rundownOf } from './segments/rundown';
import type { CycleParameter } from './segments/truck-cycle';
import { changeStatus, type StatusChange } from './status/change-status';
import { isCalledOff } from './status/is-called-off';
import { OF_ANY_STATUS } from './status/plan-statuses';
import { newStatusOptionsOf, type StatusOption } from './status/plan-transitions';
import { type LoggedTruck, summarizeTruckProductivity, type TruckProductivity } from './truck-productivity';

type TenderShift = RecordOf<'tender-job-schedule-shift'>;
type Segment = RecordOf<'job-production-plan-segment'>;

const DEFAULT_GOAL_HOURS = 7;

/** One day of a customer's job: where and when it starts, what is moved, and with which trucks and crews. */
export class JobProductionPlan extends record(
  'job-production-plan',
  { ...planAttributes, ...planRelationships, meta: meta<PlanMeta>() },
  {
    is: ['commentable', 'developer-reference-subject', 'subject', 'time-sheet-able'],
    hiddenUnless: OF_ANY_STATUS,
    knownBy: { customer: 'customer', startOn: 'start-on' },
  },
) {
  static override beforeLoad(resource: WireResource, app: App): void {
    const { cached_at: cachedAt, contacts } = resource.meta ?? {};

    resource.attributes = {
      ...resource.attributes,
      ...(Array.isArray(contacts) && { contacts }),
      'cached-at': cachedAt ?? app.use(Clock).now().toISOString(),
    };
  }

  @lazy get validations(): Validations {
    return validations(this, () => planRules(this));
  }

  @lazy get saveTask(): Task<void> {
    return task(this as JobProductionPlan, function* (): Flow {
      yield* this.save();
    });
  }

  get formattedJobName(): string {
    return formatJobName(this);
  }

  // Status

  /** A template without a day. The plan of a day can be a template, too. */
  get isTemplateOnly(): boolean {
    return this.isTemplate && !this.startOn;
  }

  /** Also true for a scrapped plan. */
  get isPlanCancelledOrAbandoned(): boolean {
    return isCalledOff(this);
  }

  /** The statuses that the plan can get next, without regard to the user's rights. */
  get newStatusOptions(): StatusOption[] {
    return newStatusOptionsOf(this.status);
  }

  @lazy get changeStatusTask(): Task<void, [change: StatusChange]> {
    return task(this as JobProductionPlan, function* (change: StatusChange): Flow {
      yield* changeStatus(this, change);
    });
  }

  // Times

  get startAtComputed(): Date | null {
    return computeStartAt(this);
  }

  get isNightJob(): boolean {
    return isNightJob(this);
  }

  /** The end of the planned hours. */
  get endAt(): Date | null {
    const [start, hours] = [this.productionStartAt, this.goalHoursWithSegments];

    return start && hours ? addHours(start, hours) : (this.savedEndAt ?? null);
  }

  /** The time zones to choose from for the plan's times: those of the open organizations and of the plan's sites. */
  get relevantTimeZones(): Zone[] {
    const jobSite = this.use(Store).peek('job-site', this.jobSiteId);
    const zones = [jobSite, ...this.materialSites].map((site) => site?.addressTimeZoneId);

    return this.use(NavHierarchy).timeZoneOptions(...zones);
  }

  /** Without a start, `rundownSegments` begins at the present time. Then do not show the times of its segments. */
  get isStartKnown(): boolean {
    return !!(this.startTime || this.calculatedMaterialSiteStartAt);
  }

  private get productionStartAt(): Date | null | undefined {
    return this.startAt ?? (this.startTime ? this.startAtComputed : this.calculatedMaterialSiteStartAt);
  }

  // Materials

  get materialSites(): RecordOf<'material-site'>[] {
    return [...new Set(compact(this.jobProductionPlanMaterialSites.map((link) => link.materialSite)))];
  }

  get defaultLbsPerCubicFoot(): number {
    return defaultDensity(this);
  }

  // Shifts

  /** The shifts that the branch has offered to truckers. */
  get brokerShifts(): TenderShift[] {
    return this.tenderJobScheduleShifts.filter((shift) => shift.isBrokerShift);
  }

  get brokerShiftsAccepted(): TenderShift[] {
    return this.brokerShifts.filter((shift) => !shift.cancelledAt && shift.tender?.isAccepted);
  }

  @cached get marginEstimate(): MarginEstimate {
    return estimateMargin(this.brokerShiftsAccepted);
  }

  /** The shifts that can still be removed from the plan, because nobody can have worked on them. */
  get cancellableJobScheduleShifts(): RecordOf<'job-schedule-shift'>[] {
    const now = this.use(Clock).now();

    return this.jobScheduleShifts.filter((shift) => isCancellable(shift, now));
  }

  // Segments and goals

  @cached get jobProductionPlanSegmentsSorted(): Segment[] {
    return sortBy(this.jobProductionPlanSegments, (segment) => segment.sequenceIndex ?? Infinity);
  }

  /** The saved segments with their start and end times, one after another. */
  @cached get rundownSegments(): Rundown<Segment> {
    const saved = this.jobProductionPlanSegmentsSorted.filter((segment) => !segment.isNew);

    return rundownOf(saved, this.productionStartAt ?? startTimeOnDayOf(this.use(Clock).now(), this));
  }

  /** Use this in a task. `rundownSegments` does not load the segments there. */
  @lazy get rundownSegmentsTask(): Task<Rundown<Segment>> {
    return task(this as JobProductionPlan, function* (): Flow<Rundown<Segment>> {
      yield* this.load('jobProductionPlanSegments');
      return this.rundownSegments;
    });
  }

  /**
   * The goal in tons per hour. Null unless the hours were entered. A plan without segments usually has no goal of its own, so its
   * materials count.
   */
  get goalRate(): number | null {
    const hasSegments = this.jobProductionPlanSegments.length > 0;

    return safeDivide(hasSegments ? this.goalQuantity : this.resolvedGoalQuantity, this.goalHours) || null;
  }

  get goalHoursWithSegments(): number | null {
    return this.rundownSegments.totalDuration / 60 || (this.goalHours ?? null);
  }

  /** The goal in tons. */
  get resolvedGoalQuantity(): number {
    if (this.jobProductionPlanSegments.length > 0) return this.rundownSegments.totalTonnage;

    const materials = this.jobProductionPlanMaterialTypes;
    return materials.length > 0 ? sumBy(materials, tonsOfMaterial) : (this.goalQuantity ?? 0);
  }

  get resolvedGoalHours(): number {
    if (this.jobProductionPlanSegments.length > 0) return this.rundownSegments.totalDuration / 60;

    return this.goalHours ?? DEFAULT_GOAL_HOURS;
  }

  get resolvedGoalRate(): number {
    return safeDivide(this.resolvedGoalQuantity, this.resolvedGoalHours);
  }

  /** Returns the tons that should be done by that time. */
  plannedProductionAsOf(time: Date): number {
    return segmentProductionAsOf(this.rundownSegments, time) || goalProductionAsOf(this, time);
  }

  @lazy get getPlannedProductionAsOfTask(): Task<number, [time?: Date]> {
    return task(this as JobProductionPlan, function* (time?: Date): Flow<number> {
      yield* this.load('jobProductionPlanSegments');
      return this.plannedProductionAsOf(time ?? this.use(Clock).now());
    });
  }

  @lazy get getEstimatedDrivingMinutesPerCycleTask(): Task<number | null> {
    return task(this as JobProductionPlan, () => estimateDrivingMinutes(this));
  }

  /** Start this after a change of the plan's sites. It withdraws the offer for the former sites. */
  @lazy get offerDrivingMinutesTask(): Task<void, [plant?: RecordOf<'material-site'>]> {
    return task(this as JobProductionPlan, { policy: 'restartable' }, (plant?: RecordOf<'material-site'>) =>
      offerDrivingMinutes(this, plant),
    );
  }

  @lazy get updateDrivingMinutesTask(): Task<void, [minutes: number]> {
    return task(this as JobProductionPlan, (minutes: number) => updateDrivingMinutes(this, minutes));
  }

  /** Returns a value of the truck cycle, such as the driving minutes, for the segment that is worked on at that time. */
  getSegmentAttribute(time: Date, name: CycleParameter): number {
    return productiveSegmentAt(this.rundownSegments, time)?.resolve(name) ?? this[name] ?? 0;
  }

  calculateTruckProductivitySummary(trucks: readonly LoggedTruck[]): TruckProductivity[] {
    return summarizeTruckProductivity(trucks, this.costPerTruckHour ?? 0);
  }
}
