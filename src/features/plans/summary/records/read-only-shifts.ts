import { belongsTo } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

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
  ],
  {},
  { is: ['has-shift-progress'] },
) {
  get isExpectingMaterialTransactions() {
    return this.acceptedBrokerTenderJobScheduleShift?.isExpectingMaterialTransactions;
  }

  /** Whether somebody has entered how many loads or tons the truck should haul. */
  get isExpectedMaterialTransactionInfo(): boolean {
    return (
      isPresent(this.expectedMaterialTransactionCount) || isPresent(this.expectedMaterialTransactionTons)
    );
  }

  /** The shift of a trucker who was called off, unless another trucker has taken over. */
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
  ],
  {},
  { is: ['has-driver-experience'] },
) {}

export class ReadOnlyTender extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'broker-tender',
  ['status', 'createdAt'],
  { seller: belongsTo('trucker') },
) {}

export class ReadOnlyDriver extends lightCopy(
  'job-production-plan.show.read-only-shifts',
  'user',
  ['name', 'mobileNumber', 'mobileNumberFormatted'],
  {},
  { is: ['has-driver-facts'] },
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

export const PlainCopies = lightCopies('job-production-plan.show.read-only-shifts', {
  'lineup-job-schedule-shift': [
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
  job: ['jobProductionPlan', 'materialSites'],
  'job-production-plan': ['status'],
  customer: [],
  trucker: ['companyName', 'manageDriverAssignmentAcknowledgement'],
  'trailer-classification': ['name'],
  trailer: ['number'],
  tractor: ['number', 'plateNumber'],
  lineup: [],
  'lineup-dispatch-shift': [],
  'material-purchase-order-release': [],
  'time-card-pre-approval': [],
});
