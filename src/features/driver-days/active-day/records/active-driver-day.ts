import { lazy } from '@core/reactive/lazy';
import { boolean, dateTime, meta, number, string } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { lightCopies, lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { isCheckedIn } from '@lib/hauling/work-done';
import type { Maybe } from '@lib/values/presence';
import { type Contact, getForemenFromContacts } from '@records/jobs/contact';
import { arrivalEstimateOf } from '@records/shift-changes/arrival-estimate-of';
import { approvalProcessOf } from '@records/time-cards/approval-processes';
import { isEditableStatus } from '@records/time-cards/time-card-statuses';
import { TractorReading } from '@records/vehicles/tractor-reading';
import { zoneOf } from '@records/zones/zone-of';

const FOLDER = 'active-driver-day';

const RELOAD_INCLUDES = [
  'seller-operations-contact',
  'job-production-plan-broadcast-messages',
  'expected-time-of-arrivals',
  'service-events',
  'time-cards',
  'service-events.created-by',
  'current-driver-assignment-acknowledgements',
];

export class DayShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  [
    'cancelledAt',
    'startAt',
    'endAt',
    'timeZoneId',
    'truckerCanCreateMaterialTransactions',
    'isExpectingTimeCard',
    'isExpectingMaterialTransactions',
    'expectingMaterialTransactionsMessage',
    'materialTransactionTonsMax',
    'jobScheduleShift',
    'tractor',
    'trailer',
    'serviceEvents',
    'expectedTimeOfArrivals',
    'currentDriverAssignmentAcknowledgements',
    'jobProductionPlanBroadcastMessages',
    'timeCards',
    'timeCardPreApproval',
    'sellerOperationsContact',
    'sellerOperationsContactAssignedAt',
    'truckerShiftSet',
    'acceptedTrucker',
    'rates',
  ],
  {
    updatedAt: dateTime({ readOnly: true }),
    truckerCanCreateMaterialTransactionsDisabledByMaxTimeAt: dateTime,
    /** The shift's place in its driver day, beginning with 1. */
    driverDaySequenceIndex: number,
    meta: meta<{ position_in_planned_loadout: number | null }>(),
  },
) {
  get job(): DayJob | null {
    return this.jobScheduleShift?.job ?? null;
  }

  get jobProductionPlan(): DayPlan | null {
    return this.job?.jobProductionPlan ?? null;
  }

  get jobSite(): DayJobSite | null {
    return this.jobScheduleShift?.jobSite ?? null;
  }

  get customer(): DayCustomer | null {
    return this.jobScheduleShift?.customer ?? null;
  }

  get broker(): DayBranch | null {
    return this.jobScheduleShift?.broker ?? null;
  }

  get startOn(): Day | undefined {
    return this.startAt ? dayOf(this.startAt, zoneOf(this)) : undefined;
  }

  get timeCardApprovalProcess(): string {
    return approvalProcessOf(this);
  }

  get canDriverCreateIncidents(): boolean {
    return Boolean(
      this.customer?.allowDriversCreateIncidents ?? this.acceptedTrucker?.broker?.allowDriversCreateIncidents,
    );
  }

  get isEquipmentMovementTripShift(): boolean {
    return Boolean(this.jobProductionPlan?.equipmentMovementTripId);
  }

  get positionInPlannedLoadout(): Maybe<number> {
    return this.meta.position_in_planned_loadout;
  }

  /** The parameters of the shift's page. */
  get pageParams() {
    const { acceptedTrucker: trucker } = this;

    return { branch_id: trucker?.brokerId ?? '', trucker_id: trucker?.id ?? '', shift_id: this.id };
  }

  get readyToWorkServiceEvent(): DayServiceEvent | undefined {
    return this.serviceEvents.find(({ kind }) => kind === 'ready_to_work');
  }

  get workStartAtServiceEvent(): DayServiceEvent | undefined {
    return this.serviceEvents.find(({ kind }) => kind === 'work_start_at');
  }

  /** The start of work, which the driver can record before there is a time card. */
  get draftTimeCard(): DayServiceEvent | undefined {
    return this.workStartAtServiceEvent;
  }

  get isCheckedIn(): boolean {
    return isCheckedIn(this);
  }

  get hasETA(): boolean {
    return this.expectedTimeOfArrivals.length > 0;
  }

  get hasTimeCards(): boolean {
    return this.timeCards.length > 0;
  }

  get submittedOrApprovedTimeCards(): boolean {
    return this.timeCards.some(({ status }) => status === 'submitted' || status === 'approved');
  }

  get isAcknowledged(): boolean {
    return this.currentDriverAssignmentAcknowledgements.length > 0;
  }

  /** Only some truckers ask their drivers to acknowledge each shift. */
  get needsAcknowledgement(): boolean {
    return Boolean(this.acceptedTrucker?.manageDriverAssignmentAcknowledgement) && !this.isAcknowledged;
  }

  get expectedTimeOfArrival(): DayArrivalEstimate | undefined {
    return arrivalEstimateOf(this);
  }

  /** Shows no failure. It follows a save, and the driver would think that the save has failed. The next poll loads the shift again. */
  @lazy get reloadShiftTask(): Task<void> {
    return task(this as DayShift, { captureErrors: true }, function* (): Flow {
      yield* this.reload({ include: RELOAD_INCLUDES.join(',') });
    });
  }
}

export class DriverDay extends lightCopy(FOLDER, 'trucker-shift-set', [
  'timeZoneId',
  'earliestStartAt',
  'tenderJobScheduleShifts',
  'driver',
  'tractor',
  'trucker',
  'odometerReadings',
  'fuelConsumptionReadings',
]) {}

export class DayJob extends lightCopy(
  FOLDER,
  'job',
  [
    'jobProductionPlan',
    'materialTypes',
    'materialSites',
    'dispatchInstructions',
    'jobProductionPlanReferenceData',
  ],
  { meta: meta<{ contacts: readonly Contact[] }>() },
) {
  get contacts(): Maybe<readonly Contact[]> {
    return this.meta.contacts;
  }

  get foremen(): Contact[] {
    return getForemenFromContacts(this.contacts);
  }
}

export class DayPlan extends lightCopy(FOLDER, 'job-production-plan', [
  'jobName',
  'jobNumber',
  'status',
  'isOnHold',
  'defaultTimeCardApprovalProcess',
  'isExpectingDriverFieldApprovalTimeCard',
  'isDriverExpectingMaterialTransactionInspection',
  'equipmentMovementTrip',
  'jobProductionPlanMaterialSites',
  'jobProductionPlanMaterialTypes',
  'developer',
]) {}

export class DayBroadcast extends lightCopy(FOLDER, 'job-production-plan-broadcast-message', [
  'message',
  'createdAt',
  'createdBy',
  'jobProductionPlan',
  'userIds',
  'isHidden',
]) {}

export class DayJobSite extends lightCopy(
  FOLDER,
  'job-site',
  ['name', 'notes', 'defaultTimeCardApprovalProcess', 'phoneNumber', 'customer', 'address'],
  { addressFormatted: string, addressLatitude: string, addressLongitude: string },
) {}

export class DayMaterialSite extends lightCopy(
  FOLDER,
  'material-site',
  [
    'name',
    'materialSupplier',
    'supplyMaterialTypes',
    'dumpMaterialTypes',
    'phoneNumber',
    'cbChannel',
    'notes',
    'address',
  ],
  { addressFormatted: string, addressLatitude: string, addressLongitude: string },
) {}

export class DayParkingSite extends lightCopy(FOLDER, 'parking-site', ['name', 'address'], {
  addressFormatted: string,
  addressLatitude: string,
  addressLongitude: string,
}) {}

export class DayCustomer extends lightCopy(
  FOLDER,
  'customer',
  [
    'companyName',
    'isOnlyForEquipmentMovement',
    'allowDriversCreateIncidents',
    'dispatchPhoneNumber',
    'dispatchPhoneNumberFormatted',
  ],
  { defaultTimeCardApprovalProcess: string },
) {}

export class DayTrucker extends lightCopy(
  FOLDER,
  'trucker',
  [
    'companyName',
    'broker',
    'manageDriverAssignmentAcknowledgement',
    'isControlledByBroker',
    'isExpectingTruckerShiftSetTimeSheets',
    'timeSheetSubmissionTerms',
    'phoneNumber',
  ],
  { isAcceptingOpenDoorIssues: boolean },
) {}

export class DayServiceEvent extends lightCopy(FOLDER, 'service-event', [
  'occurredAt',
  'kind',
  'viaGps',
  'viaMaterialTransactionAcceptance',
]) {
  get isAutomaticallyCheckedIn(): boolean {
    return this.viaGps || this.viaMaterialTransactionAcceptance;
  }
}

const READING = ['driverDay', 'unitOfMeasure', 'tractor'] as const;
const OF_READING = { extends: TractorReading };

export class DayOdometerReading extends lightCopy(
  FOLDER,
  'tractor-odometer-reading',
  READING,
  {},
  OF_READING,
) {}

export class DayFuelReading extends lightCopy(
  FOLDER,
  'tractor-fuel-consumption-reading',
  READING,
  {},
  OF_READING,
) {}

export class DayArrivalEstimate extends lightCopy(FOLDER, 'expected-time-of-arrival', [
  'createdAt',
  'expectedAt',
]) {}

export class DayAcknowledgement extends lightCopy(FOLDER, 'driver-assignment-acknowledgement') {}

export class DayMovementTrip extends lightCopy(FOLDER, 'equipment-movement-trip') {}

export class DayFile extends lightCopy(FOLDER, 'file-attachment', [], {}, { is: ['has-file'] }) {}

export class DayBranch extends lightCopy(FOLDER, 'broker', [
  'helpText',
  'enableUserSourcedSiteEvents',
  'allowDriversCreateIncidents',
]) {}

export class DayPlanSite extends lightCopy(FOLDER, 'job-production-plan-material-site', [
  'materialSite',
  'defaultTicketMaker',
  'userTicketMakerMaterialTypeIds',
]) {
  get isDefaultTicketMakerMaterialSite(): boolean {
    return this.defaultTicketMaker === 'material_site';
  }

  get isDefaultTicketMakerUser(): boolean {
    return this.defaultTicketMaker === 'user';
  }
}

export class DayTimeCard extends lightCopy(FOLDER, 'time-card', [
  'status',
  'submitAt',
  'startAt',
  'endAt',
  'addressTimeZoneId',
]) {
  get isEditable(): boolean {
    return isEditableStatus(this.status);
  }
}

export const PlainCopies = lightCopies(FOLDER, {
  'job-schedule-shift': [
    'dispatchInstructions',
    'expectedMaterialTransactionCount',
    'expectedMaterialTransactionTons',
    'job',
    'jobSite',
    'startSite',
    'customer',
    'broker',
  ],
  developer: ['broker'],
  'time-card-pre-approval': ['createdBy', 'explicitStartAt', 'explicitEndAt', 'note'],
  'material-type': ['displayName', 'parentQualifiedName', 'startSiteType'],
  tractor: ['number'],
  trailer: ['number'],
  'unit-of-measure': ['name', 'abbreviation'],
  user: ['name'],
  'job-production-plan-material-type': ['materialSite', 'materialType', 'displayName'],
  'job-production-plan-segment': ['materialType', 'sequenceIndex'],
  'material-supplier': ['name'],
});
