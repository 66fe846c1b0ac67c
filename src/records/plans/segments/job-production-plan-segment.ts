import { cached } from '@core/reactive/cached';
import { belongsTo, boolean, dateTime, json, meta, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';
import { isBlank, type Maybe, presence } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { durationOf, productionMinutesOf, type Stretch } from './rundown';
import { balanceOf, type SegmentBalance } from './segment-balance';
import { type CycleParameter, type TruckCycle, truckCycleOf } from './truck-cycle';

type SiteKind = 'job_site' | 'material_site';

/** A part of a plan's day: one material at one rate, or a pause. */
export class JobProductionPlanSegment extends record('job-production-plan-segment', {
  description: string,
  quantity: number,
  quantityPerHour: number,
  nonProductionMinutes: number,
  plannedUnproductiveMinutesPerHour: number,
  plannedMinutes: number({ readOnly: true }),
  isExpectingWeighedTransactions: boolean,
  explicitStartSiteKind: string<SiteKind>(),
  startSiteKind: string<SiteKind>({ readOnly: true }),
  /** Two routes: to the material site, and back. */
  selectedGoogleRoute: json<readonly ({ overview_polyline: string } | null)[]>(),
  /** Save this to move the segment. The server then numbers all segments again in `sequenceIndex`, from 0. */
  sequencePosition: number({ sent: 'whenSet' }),
  sequenceIndex: number({ readOnly: true }),
  updatedAt: dateTime({ readOnly: true }),

  // If one of these is null, the plan's value applies. So use the properties that begin with `resolved`.
  drivingMinutesPerCycle: number,
  materialSiteMinutesPerCycle: number,
  tonsPerCycle: number,
  productionMinutesPerTruck: number,

  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanSegments' }),
  jobProductionPlanLocation: belongsTo('job-production-plan-location', { inverse: 'segment' }),
  productionMeasurement: belongsTo('production-measurement', { inverse: 'jobProductionPlanSegment' }),
  materialSite: belongsTo('material-site'),
  materialType: belongsTo('material-type'),
  costCode: belongsTo('cost-code'),
  cycleTimeComparison: belongsTo('cycle-time-comparison', { clientOnly: true }),

  meta: meta<{ net_productive_cycle_minutes: number | null }>(),
}) {
  get isProductive(): boolean {
    return !!this.quantity || !!this.materialTypeId;
  }

  get productionMinutes(): number {
    return productionMinutesOf(this);
  }

  get plannedHours(): number {
    return durationOf(this) / 60;
  }

  /** The segment's start and end in the plan's day. Undefined until the segment is saved. */
  get stretch(): Stretch<JobProductionPlanSegment> | undefined {
    return this.jobProductionPlan?.rundownSegments.stretches.find(({ segment }) => segment === this);
  }

  get startTime(): Date | undefined {
    return this.stretch?.startTime;
  }

  get endTime(): Date | undefined {
    return this.stretch?.endTime;
  }

  get timeZoneId(): Zone {
    return zoneOf(this.jobProductionPlan ?? this.use(NavHierarchy));
  }

  get resolvedDrivingMinutesPerCycle(): Maybe<number> {
    return this.resolve('drivingMinutesPerCycle');
  }

  set resolvedDrivingMinutesPerCycle(value: Maybe<number>) {
    this.override('drivingMinutesPerCycle', value);
  }

  get resolvedMaterialSiteMinutesPerCycle(): Maybe<number> {
    return this.resolve('materialSiteMinutesPerCycle');
  }

  set resolvedMaterialSiteMinutesPerCycle(value: Maybe<number>) {
    this.override('materialSiteMinutesPerCycle', value);
  }

  get resolvedTonsPerCycle(): Maybe<number> {
    return this.resolve('tonsPerCycle');
  }

  set resolvedTonsPerCycle(value: Maybe<number>) {
    this.override('tonsPerCycle', value);
  }

  get resolvedProductionMinutesPerTruck(): Maybe<number> {
    return this.resolve('productionMinutesPerTruck');
  }

  set resolvedProductionMinutesPerTruck(value: Maybe<number>) {
    this.override('productionMinutesPerTruck', value);
  }

  /** Returns the segment's own value, even if it is 0, or else the plan's. */
  resolve(name: CycleParameter): Maybe<number> {
    return presence(this[name]) ?? this.jobProductionPlan?.[name];
  }

  override(name: CycleParameter, value: Maybe<number>): void {
    this[name] = this.overrideFor(name, value);
  }

  /** Returns null if the value is the same as the plan's. The segment then changes whenever the plan does. */
  overrideFor(name: CycleParameter, value: Maybe<number>): number | null {
    const inherited = Number(this.jobProductionPlan?.[name]);
    const followsPlan = isBlank(value) || (inherited !== 0 && Number(value) === inherited);

    return followsPlan ? null : (value ?? null);
  }

  @cached get cycle(): TruckCycle {
    return truckCycleOf({
      quantityPerHour: this.quantityPerHour,
      plannedUnproductiveMinutesPerHour: this.plannedUnproductiveMinutesPerHour,
      parallelProductionCount: this.jobProductionPlan?.parallelProductionCount,
      drivingMinutesPerCycle: this.resolvedDrivingMinutesPerCycle,
      materialSiteMinutesPerCycle: this.resolvedMaterialSiteMinutesPerCycle,
      tonsPerCycle: this.resolvedTonsPerCycle,
      productionMinutesPerTruck: this.resolvedProductionMinutesPerTruck,
    });
  }

  get costPerTruckHour(): number {
    return this.jobProductionPlan?.costPerTruckHour ?? 0;
  }

  get costPerCrewHour(): number {
    return this.jobProductionPlan?.costPerCrewHour ?? 0;
  }

  buildBalances(truckCount: number): SegmentBalance<JobProductionPlanSegment> {
    return balanceOf(this, truckCount);
  }
}
