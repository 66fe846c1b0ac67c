import { lazy } from '@core/reactive/lazy';
import { tracked } from '@core/reactive/tracked';
import { belongsTo, hasMany, meta, number } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { lightCopies, lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';
import { type Day, dayOf } from '@lib/dates/day';
import { compact } from '@lib/values/presence';
import { acknowledgesAssignment } from '@records/shift-changes/acknowledges-assignment';
import { PostAssignmentDriverActionsPoller } from '@records/shift-changes/post-assignment-driver-actions-poller';
import { PlateJurisdictions } from '@records/vehicles/plate-jurisdictions';
import { zoneOf } from '@records/zones/zone-of';

// A candidate is a working shift as its trucker's dispatcher sees it, while looking for its driver and trailer.

const FOLDER = 'shift-management.shift-candidates';
const INCLUDED = { sync: true } as const;
const PLACE = ['name', 'addressFormatted', 'addressLatitude', 'addressLongitude'] as const;

export const CANDIDATE = 'shift-management.shift-candidates.tender-job-schedule-shift';

export const INCLUDES = [
  'seller-operations-contact',
  'seller-operations-contact-draft',
  'trailer.trailer-classification',
  'trailer.tractor',
  'trailer-draft',
  'tractor',
  'accepted-trucker',
  'lineup-trailer-classification',
  'material-purchase-order-releases',
  'current-driver-assignment-acknowledgements.driver',
  'job-schedule-shift.start-site',
  'job-schedule-shift.lineup-job-schedule-shift.trailer-classification',
  'job-schedule-shift.job.customer',
  'job-schedule-shift.job.material-types',
  'job-schedule-shift.job.job-production-plan',
  'job-schedule-shift.job.job-production-plan-trailer-classifications.trailer-classification',
];

export class Candidate extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  ['startAt', 'endAt', 'timeZoneId', 'sellerOperationsContactAssignedAt'],
  {
    sellerOperationsContact: belongsTo('user', INCLUDED),
    sellerOperationsContactDraft: belongsTo('user', INCLUDED),
    trailer: belongsTo('trailer', INCLUDED),
    trailerDraft: belongsTo('trailer', INCLUDED),
    tractor: belongsTo('tractor', INCLUDED),
    truckerShiftSet: belongsTo('trucker-shift-set', INCLUDED),
    acceptedTrucker: belongsTo('trucker', { ...INCLUDED, alias: 'trucker' }),
    jobScheduleShift: belongsTo('job-schedule-shift', INCLUDED),
    lineupTrailerClassification: belongsTo('trailer-classification', {
      ...INCLUDED,
      alias: 'tenderedTrailerClassification',
    }),
    materialPurchaseOrderReleases: hasMany('material-purchase-order-release', INCLUDED),
    currentDriverAssignmentAcknowledgements: hasMany('driver-assignment-acknowledgement', INCLUDED),
    timeCards: hasMany('time-card', INCLUDED),
  },
  { is: ['has-driver-experience'] },
) {
  /** The trailers that were proposed for this shift. If there are any, no other can be dropped on it. */
  @tracked accessor trailerCandidates: readonly { readonly id: string }[] = [];

  get job(): CandidateJob | null {
    return this.jobScheduleShift?.job ?? null;
  }

  get customerId() {
    return this.job?.customerId;
  }

  get customerCompanyName() {
    return this.job?.customer?.companyName;
  }

  get startSite() {
    return this.jobScheduleShift?.startSite;
  }

  get jobSite() {
    return this.jobScheduleShift?.jobSite;
  }

  get materialSites(): readonly CandidateMaterialSite[] {
    return this.job?.materialSites ?? [];
  }

  get jobProductionPlan(): CandidatePlan | null {
    return this.job?.jobProductionPlan ?? null;
  }

  get startOn(): Day | undefined {
    return this.startAt ? dayOf(this.startAt, zoneOf(this)) : undefined;
  }

  get hasDriver(): boolean {
    return !!this.sellerOperationsContactId;
  }

  get hasTrailer(): boolean {
    return !!this.trailerId;
  }

  get isDriverDraftOrFullAssigned(): boolean {
    return this.hasDriver || !!this.sellerOperationsContactDraftId;
  }

  get hasDraft(): boolean {
    return !!(this.sellerOperationsContactDraftId ?? this.trailerDraftId);
  }

  get hasAcknowledgement(): boolean {
    const assignment = {
      driverId: this.sellerOperationsContactId,
      assignedAt: this.sellerOperationsContactAssignedAt,
    };
    const polled = this.use(PostAssignmentDriverActionsPoller).allDriverAssignmentAcknowledgements.filter(
      ({ tenderJobScheduleShiftId }) => tenderJobScheduleShiftId === this.id,
    );

    return [...this.currentDriverAssignmentAcknowledgements, ...polled].some((answer) =>
      acknowledgesAssignment(answer, assignment),
    );
  }

  /** Whether a driver has refused the shift and nobody has replaced them. */
  get hasRefusals(): boolean {
    return !this.hasDriver && this.refusals.length > 0;
  }

  isRefusedBy(driverId: string): boolean {
    return this.refusals.some((refusal) => refusal.driverId === driverId);
  }

  private get refusals() {
    return this.use(PostAssignmentDriverActionsPoller).allDriverAssignmentRefusals.filter(
      ({ tenderJobScheduleShiftId }) => tenderJobScheduleShiftId === this.id,
    );
  }

  /** The trailer class that the lineup asks for, with its equivalents. If the lineup asks for none, the classes of the plan. */
  get trailerClassificationIds(): string[] {
    const askedId =
      this.jobScheduleShift?.lineupJobScheduleShift?.trailerClassificationId ??
      this.lineupTrailerClassificationId;

    const planned = (this.job?.jobProductionPlanTrailerClassifications ?? [])
      .filter(({ trailerClassificationId }) => !askedId || trailerClassificationId === askedId)
      .flatMap((entry) => [entry.trailerClassificationId, ...entry.trailerClassificationEquivalentIds]);

    return compact([askedId, ...planned]);
  }

  /** Returns the trailer classes that the shift accepts. This copy lacks some of them, so the full shift is asked. */
  @lazy get calculateValidTrailerClassificationsTask(): Task<readonly RecordOf<'trailer-classification'>[]> {
    return task(this as Candidate, function* (): Flow<readonly RecordOf<'trailer-classification'>[]> {
      const shift = yield* this.use(Store).find('tender-job-schedule-shift', this.id);
      return yield* shift.calculateValidTrailerClassificationsTask.perform();
    });
  }
}

export class CandidatePlannedShift extends lightCopy(
  FOLDER,
  'job-schedule-shift',
  [
    'dispatchInstructions',
    'isPlannedProductive',
    'isFlexible',
    'startAtMin',
    'startAtMax',
    'expectedMaterialTransactionCount',
    'expectedMaterialTransactionTons',
  ],
  {
    job: belongsTo('job', INCLUDED),
    broker: belongsTo('broker', INCLUDED),
    lineupJobScheduleShift: belongsTo('lineup-job-schedule-shift', INCLUDED),
    startSite: belongsTo(['job-site', 'material-site', 'parking-site'], INCLUDED),
  },
) {
  get jobSite(): CandidateJobSite | null {
    return this.job?.jobProductionPlan?.jobSite ?? null;
  }
}

export class CandidateJob extends lightCopy(FOLDER, 'job', ['dispatchInstructions'], {
  jobProductionPlan: belongsTo('job-production-plan', INCLUDED),
  customer: belongsTo('customer', INCLUDED),
  jobProductionPlanTrailerClassifications: hasMany('job-production-plan-trailer-classification', INCLUDED),
  materialTypes: hasMany('material-type', INCLUDED),
  materialSites: hasMany('material-site', INCLUDED),
}) {}

export class CandidatePlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['jobName', 'jobNumber', 'status', 'isOnHold'],
  {
    drivingMinutesPerCycle: number,
    materialSiteMinutesPerCycle: number,
    jobProductionPlanSegments: hasMany('job-production-plan-segment', INCLUDED),
    jobSite: belongsTo('job-site', INCLUDED),
    planner: belongsTo('user', INCLUDED),
  },
) {}

export class CandidatePlanClass extends lightCopy(
  FOLDER,
  'job-production-plan-trailer-classification',
  ['trailerClassificationEquivalentIds'],
  {
    trailerClassification: belongsTo('trailer-classification', INCLUDED),
    meta: meta<{ trailer_classification_equivalents: readonly { name: string }[] }>(),
  },
) {
  get trailerClassificationEquivalents() {
    return this.meta.trailer_classification_equivalents;
  }
}

export class CandidateLineupShift extends lightCopy(FOLDER, 'lineup-job-schedule-shift', [], {
  trailerClassification: belongsTo('trailer-classification', INCLUDED),
}) {}

export class CandidateRelease extends lightCopy(FOLDER, 'material-purchase-order-release', [
  'createdAt',
  'status',
  'quantity',
  'token',
  'externalReleaseNumber',
]) {
  get isRedeemed(): boolean {
    return this.status === 'redeemed';
  }
}

export class CandidateTrailer extends lightCopy(
  FOLDER,
  'trailer',
  ['number', 'inService', 'parkingAddressFormatted', 'parkingAddressLatitude', 'parkingAddressLongitude'],
  {
    tractor: belongsTo('tractor', INCLUDED),
    trailerClassification: belongsTo('trailer-classification', INCLUDED),
  },
) {
  /** Where the trailer is parked, in the form that maps take. */
  get parkingLocation() {
    return {
      name: this.parkingAddressFormatted,
      addressLatitude: this.parkingAddressLatitude,
      addressLongitude: this.parkingAddressLongitude,
    };
  }
}

export class CandidateTractor extends lightCopy(FOLDER, 'tractor', [
  'number',
  'inService',
  'plateJurisdictionCode',
]) {
  /** The name of the state that has issued the plate. */
  get plateJurisdictionLabel(): string | undefined {
    return this.use(PlateJurisdictions).data.find(([code]) => code === this.plateJurisdictionCode)?.[1];
  }
}

export class CandidateAcknowledgement extends lightCopy(
  FOLDER,
  'driver-assignment-acknowledgement',
  ['createdAt'],
  { driver: belongsTo('user', INCLUDED) },
) {}

export class CandidateUser extends lightCopy(FOLDER, 'user', ['name', 'isSuspendedFromDriving'], {
  mobileNumber: number,
}) {}
export class CandidateCustomer extends lightCopy(FOLDER, 'customer', ['companyName']) {}
export class CandidateMaterial extends lightCopy(FOLDER, 'material-type', ['name']) {}
export class CandidateJobSite extends lightCopy(FOLDER, 'job-site', PLACE, {}, { is: ['start-site'] }) {}
export class CandidateMaterialSite extends lightCopy(
  FOLDER,
  'material-site',
  PLACE,
  {},
  { is: ['start-site'] },
) {}
export class CandidateParkingSite extends lightCopy(FOLDER, 'parking-site', PLACE) {}

export const PlainCopies = lightCopies(FOLDER, {
  trucker: ['companyName', 'manageDriverAssignmentAcknowledgement'],
  'time-card': ['endAt'],
  broker: ['companyName'],
  'job-production-plan-segment': [],
  'trailer-classification': ['name'],
  'trucker-shift-set': ['parkingSiteStartAt', 'earliestStartAt'],
});
