import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { isNewDriver } from '@lib/hauling/driver-facts';

export class ReadOnlyShift extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'job-schedule-shift',
  [
    'startAt',
    'startAtMin',
    'startAtMax',
    'startSiteType',
    'cancelledAt',
    'dispatchInstructions',
    'isManaged',
    'isFlexible',
    'isPlannedProductive',
    'expectedMaterialTransactionCount',
    'expectedMaterialTransactionTons',
    'lineupJobScheduleShift',
    'trailerClassification',
    'job',
    'acceptedDriver',
    'customer',
    'acceptedBrokerTenderJobScheduleShift',
    'acceptedCustomerTenderJobScheduleShift',
    'startSite',
    'materialPurchaseOrderReleases',
    'tenderJobScheduleShifts',
    'meta',
  ],
) {
  get isExpectingMaterialTransactions() {
    return this.acceptedBrokerTenderJobScheduleShift?.isExpectingMaterialTransactions;
  }

  /** The trucker's shift that was called off, while no other trucker has taken over. */
  get cancelledBrokerTenderJobScheduleShift(): ReadOnlyTenderShift | undefined {
    if (this.acceptedBrokerTenderJobScheduleShiftId) return undefined;

    return this.tenderJobScheduleShifts.find(
      (offer) => offer.cancelledAt && offer.tenderType === 'BrokerTender',
    );
  }
}

export class ReadOnlyTenderShift extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'tender-job-schedule-shift',
  [
    'cancelledAt',
    'tenderType',
    'brokerTender',
    'isExpectingTimeCard',
    'isExpectingMaterialTransactions',
    'expectingMaterialTransactionsMessage',
    'sellerOperationsContact',
    'trailer',
    'tractor',
    'timeCardPreApproval',
    'meta',
  ],
) {
  /** How many its driver has worked before. */
  get shiftsWithCustomer(): number | undefined {
    return this.meta.driver_experience?.shifts_with_customer;
  }

  get isFirstShiftWithCustomer(): boolean {
    return this.shiftsWithCustomer === 0;
  }
}

export class ReadOnlyTender extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'broker-tender',
  ['status', 'createdAt'],
  { seller: belongsTo('trucker') },
) {}

export class ReadOnlyDriver extends lightCopy('job-production-plan.show.read-only-shifts', 'user', [
  'name',
  'mobileNumber',
  'mobileNumberFormatted',
  'meta',
]) {
  get isNewDriver(): boolean {
    return isNewDriver(this);
  }
}

export class ReadOnlyLineupShift extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'lineup-job-schedule-shift',
  [
    'trucker',
    'trailerClassification',
    'isReadyToDispatch',
    'isBrokered',
    'trailerClassificationEquivalentType',
    'driver',
    'hasLineupDispatchShift',
    'isExpectingTimeCard',
    'lineup',
  ],
) {}

export class ReadOnlySite extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'site',
  ['name'],
  {},
  { abstract: true },
) {}

export class ReadOnlyJobSite extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'job-site',
  [],
  {},
  { extends: ReadOnlySite },
) {}

export class ReadOnlyMaterialSite extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'material-site',
  [],
  {},
  { extends: ReadOnlySite },
) {}

export class ReadOnlyJob extends lightCopy('job-production-plan.show.read-only-shifts', 'job', [
  'jobProductionPlan',
  'materialSites',
]) {}

export class ReadOnlyPlan extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'job-production-plan',
  ['status'],
) {}

export class ReadOnlyCustomer extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'customer',
  [],
) {}

export class ReadOnlyTrucker extends lightCopy('job-production-plan.show.read-only-shifts', 'trucker', [
  'companyName',
  'manageDriverAssignmentAcknowledgement',
]) {}

export class ReadOnlyTrailerClassification extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'trailer-classification',
  ['name'],
) {}

export class ReadOnlyTrailer extends lightCopy('job-production-plan.show.read-only-shifts', 'trailer', [
  'number',
]) {}

export class ReadOnlyTractor extends lightCopy('job-production-plan.show.read-only-shifts', 'tractor', [
  'number',
  'plateNumber',
]) {}

export class ReadOnlyLineup extends lightCopy('job-production-plan.show.read-only-shifts', 'lineup', []) {}

export class ReadOnlyDispatchShift extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'lineup-dispatch-shift',
  [],
) {}

export class ReadOnlyRelease extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'material-purchase-order-release',
  [],
) {}

export class ReadOnlyPreApproval extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'time-card-pre-approval',
  [],
) {}
