import { cached } from '@core/reactive/cached';
import { meta } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { lightCopy } from '@data/records/record';
import { isBefore } from '@lib/dates/compare-dates';
import type { Day } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { DEFAULT_LBS_PER_CUBIC_FOOT, tonsToCubicYards } from '@lib/units/quantity';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { defaultDensity } from '@records/plans/materials/default-density';
import { tonsOfMaterial } from '@records/plans/materials/planned-materials';
import type { PlanMeta } from '@records/plans/plan-meta';
import { computeStartAt, daysOfWork } from '@records/plans/plan-start';
import { type Rundown, rundownOf } from '@records/plans/segments/rundown';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { zoneOf } from '@records/zones/zone-of';

type Part<Type extends string> = `job-production-plan.show.summary.${Type}`;
type Segment = RecordOf<Part<'job-production-plan-segment'>>;
type Shift = RecordOf<Part<'job-schedule-shift'>>;

interface SummaryMeta extends Pick<PlanMeta, 'contacts' | 'default_lbs_per_cubic_ft'> {
  matched_tons: Numeric | null;
  checksum_difference: Numeric | null;
  span_hours: Numeric | null;
  is_current_user_notifiable: boolean;
}

interface Haul {
  /** Tons. */
  readonly quantity: Maybe<number>;
  readonly materialType: Maybe<{ readonly lbsPerCubicFoot: Maybe<number> }>;
}

/** The copy of a plan for screens that show many at once. Load it with `SUMMARY_QUERY`. */
export class SummaryPlan extends lightCopy(
  'job-production-plan.show.summary',
  'job-production-plan',
  // oxfmt-ignore
  [
    'updatedAt', 'status', 'jobName', 'jobNumber', 'rawJobNumber', 'notes', 'referenceData', 'colorHex', 'hasColorHex',
    'startOn', 'startTime', 'startAt', 'jobSiteStartAt', 'timeZoneId',
    'tons', 'tonsPerCycle', 'materialTypeUltimateParentQualifiedNames', 'requiresTrucking', 'requiresMaterials',
    'isTemplate', 'isOnHold', 'isScheduleLocked', 'isOnlyForEquipmentMovement', 'isPrevailingWage',
    'isValidatingProjectCostCodes', 'isExpectingSafetyMeeting', 'hasSafetyMeeting',
    'isNotifyingCrew', 'isManagingCrewRequirements', 'defaultCrewRequirementStartAtOffsetMinutes',
    'explicitCrewRequirementInboundLatitude', 'explicitCrewRequirementInboundLongitude',
    'explicitCrewRequirementOutboundLatitude', 'explicitCrewRequirementOutboundLongitude',

    'customer', 'businessUnit', 'developer', 'project', 'planner', 'projectManager', 'jobSite', 'startSite',
    'jobProductionPlanSegments', 'jobProductionPlanMaterialTypes', 'jobProductionPlanMaterialSites',
    'jobProductionPlanTrailerClassifications', 'jobProductionPlanDisplayUnitOfMeasures', 'costCodes',
    'zombieJob', 'jobScheduleShifts', 'lineupJobProductionPlans', 'materialTransactions',
    'actualSupplyDemandBalance', 'plannedSupplyDemandBalance',
    'laborRequirements', 'equipmentRequirements', 'equipmentMovementTrip', 'safetyMeeting', 'incidents',
  ],
  { meta: meta<SummaryMeta>() },
) {
  /** Figures that the server is slow to work out. Lists load them after their rows. */
  static readonly asyncMeta = {
    job_production_plan: 'matched_tons,checksum_difference,is_current_user_notifiable',
  };

  get matchedTons(): number | null {
    return toNumber(this.meta.matched_tons);
  }

  /** Above zero if some of the plan's tickets are not matched. */
  get checksumDifference(): number | null {
    return toNumber(this.meta.checksum_difference);
  }

  get contacts(): PlanMeta['contacts'] {
    return this.meta.contacts ?? [];
  }

  get spanHours(): number | null {
    return toNumber(this.meta.span_hours);
  }

  get isCurrentUserNotifiable(): boolean {
    return !!this.meta.is_current_user_notifiable;
  }

  get isTemplateOnly(): boolean {
    return this.isTemplate && !this.startOn;
  }

  get searchableString(): string {
    const materials = this.jobProductionPlanMaterialTypes;

    return [
      this.jobName,
      this.jobNumber,
      this.jobSite?.name,
      this.status,
      this.planner?.name,
      materials.map((material) => material.displayName).join(' '),
      materials.map((material) => material.materialSite?.name).join(' '),
      this.customer?.companyName,
      this.projectManager?.name,
    ]
      .join(' ')
      .toLowerCase();
  }

  // Times

  get startAtComputed(): Date | null {
    return computeStartAt(this);
  }

  get hasPlanStarted(): boolean {
    return isBefore(this.startAt, this.use(Clock).now());
  }

  /** The times of all segments, the plan's end and the total minutes. Null without a start time. */
  @cached get rundown(): Rundown<Segment> | null {
    const start = this.startTime && (this.startAt ?? this.startAtComputed);

    return start ? rundownOf(sortBy(this.jobProductionPlanSegments, 'sequenceIndex'), start) : null;
  }

  get endTime(): Date | null {
    return this.rundown?.totalDuration ? this.rundown.endTime : null;
  }

  get totalDuration(): number | null {
    return this.rundown?.totalDuration ?? null;
  }

  get totalProductionMinutes(): number | null {
    return this.rundown?.totalProductionMinutes ?? null;
  }

  get totalNonProductionMinutes(): number | null {
    return this.rundown?.totalNonProductionMinutes ?? null;
  }

  /** The end of the last segment. Without segments, it is the start plus the planned hours. */
  get plannedEnd(): Date | null {
    const start = this.startAt ?? this.jobSiteStartAt;

    return this.endTime ?? (start && this.spanHours ? addHours(start, this.spanHours) : null);
  }

  /** The days of the work, in the plan's zone. Night work has two. */
  @cached get activeOnDates(): Day[] {
    return this.startOn ? daysOfWork(this.startOn, this.plannedEnd, zoneOf(this)) : [];
  }

  // Materials

  /** In tons. */
  get quantityViaMaterialTypes(): number {
    return this.totalOf((haul) => haul.quantity ?? 0);
  }

  /** In cubic yards. */
  get volumeViaMaterialTypes(): number {
    return this.totalOf(({ quantity, materialType }) =>
      tonsToCubicYards(quantity ?? 0, materialType?.lbsPerCubicFoot || DEFAULT_LBS_PER_CUBIC_FOOT),
    );
  }

  get defaultLbsPerCubicFoot(): number {
    return defaultDensity(this);
  }

  get materialTypes(): RecordOf<Part<'material-type'>>[] {
    return uniq(compact(this.jobProductionPlanMaterialTypes.map((material) => material.materialType)));
  }

  get materialSites(): RecordOf<Part<'material-site'>>[] {
    const uses = [...this.jobProductionPlanMaterialTypes, ...this.jobProductionPlanMaterialSites];

    return uniq(compact(uses.map((use) => use.materialSite)));
  }

  get sites(): RecordOf<Part<'job-site' | 'material-site'>>[] {
    return compact([this.jobSite, ...this.materialSites]);
  }

  // Trucks

  /** The classes that the plan accepts, then their equivalents. */
  get trailerClassificationIds(): string[] {
    const links = this.jobProductionPlanTrailerClassifications;

    return uniq([
      ...compact(links.map((link) => link.trailerClassificationId)),
      ...links.flatMap((link) => link.trailerClassificationEquivalentIds),
    ]);
  }

  @cached get liveShifts(): Shift[] {
    return this.jobScheduleShifts.filter((shift) => shift.isNotCancelled);
  }

  /** The shifts that no trucker has been offered. A plan that was called off needs no truckers any more. */
  get openShifts(): Shift[] {
    return isCalledOff(this) ? [] : this.liveShifts.filter((shift) => !shift.isAccepted && !shift.isOffered);
  }

  /** What is missing for the plan's trucks: "2 open", "1 without driver", or "no trucks" if all shifts are cancelled. */
  get truckGaps(): string[] {
    if (isCalledOff(this)) return [];

    if (this.liveShifts.length === 0) {
      const hadTrucks = this.requiresTrucking && this.jobScheduleShifts.length > 0;
      return hadTrucks && this.status === 'approved' ? ['no trucks'] : [];
    }

    const accepted = this.liveShifts.filter((shift) => shift.isAccepted);
    const counts = {
      offered: this.liveShifts.length - accepted.length - this.openShifts.length,
      open: this.openShifts.length,
      'without driver': accepted.filter((shift) => !shift.acceptedDriverId).length,
    };

    return Object.entries(counts).flatMap(([gap, count]) => (count > 0 ? `${count} ${gap}` : []));
  }

  get productionIncidents(): RecordOf<Part<'production-incident'>>[] {
    return this.incidents.filter((incident) =>
      incident.isA('job-production-plan.show.summary.production-incident'),
    );
  }

  /**
   * Adds up the segments, in tons. Without segments, it adds up the materials that are counted in tons, each without decimals.
   */
  private totalOf(amountOf: (haul: Haul) => number): number {
    return this.jobProductionPlanSegments.length > 0
      ? sumBy(this.jobProductionPlanSegments, amountOf)
      : sumBy(this.jobProductionPlanMaterialTypes, (material) =>
          Math.trunc(amountOf({ quantity: tonsOfMaterial(material), materialType: material.materialType })),
        );
  }
}
