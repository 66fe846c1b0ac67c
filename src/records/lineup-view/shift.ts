import { belongsTo } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { isCalledOff } from '../plans/status/is-called-off';
import { formerOffer, standingOffer } from '../shifts/offer-to-trucker';
import type { ViewTrucker } from './parties';

export class ViewShift extends lightCopy(
  'lineup-view-only',
  'job-schedule-shift',
  // prettier-ignore
  [
    'startAt', 'endAt', 'startAtMin', 'startAtMax', 'cancelledAt', 'isFlexible', 'isPlannedProductive',
    'dispatchInstructions', 'expectedMaterialTransactionCount', 'expectedMaterialTransactionTons', 'job',
    'lineupJobScheduleShift', 'trailerClassification', 'tenderJobScheduleShifts',
    'acceptedBrokerTenderJobScheduleShift', 'fileAttachments', 'projectLaborClassification',
    'suppressAutomatedShiftFeedback',
  ],
  { startSite: belongsTo(['job-site', 'material-site']) },
  { is: ['has-shift-progress'] },
) {
  /** The trucker who has accepted the shift, or who has its offer, or else who is planned for it on the lineup. */
  get trucker(): ViewTrucker | null {
    return (
      standingOffer(this.tenderJobScheduleShifts)?.seller ?? this.lineupJobScheduleShift?.trucker ?? null
    );
  }

  get isAssignedALineup(): boolean {
    return !!this.lineupJobScheduleShift?.truckerId;
  }

  /** Whether the shift was dispatched, but nobody has accepted it or has an open offer. For example, the trucker has refused. */
  get needsNewOffer(): boolean {
    const offers = this.tenderJobScheduleShifts;
    const hasNoTender = offers.every(({ brokerTender }) => !brokerTender);

    return (
      this.isDispatched &&
      !this.isOrderCancelled &&
      !standingOffer(offers) &&
      (!!formerOffer(offers) || (this.isOrdered && hasNoTender))
    );
  }

  /** Whether the customer has cancelled its order for this shift. */
  get isOrderCancelled(): boolean {
    return this.isCustomerTenderJobScheduleShiftCancelled;
  }

  /** Whether the lineup still has the trucker whose offer has ended. */
  get isLinedUpAsBefore(): boolean {
    const former = formerOffer(this.tenderJobScheduleShifts);

    return !!former && former.sellerId === this.lineupJobScheduleShift?.truckerId;
  }

  /** Whether the last offer has ended, and the lineup has another trucker who can get the next one. */
  get isReadyForNewOffer(): boolean {
    return this.needsNewOffer && this.isAssignedALineup && !this.isLinedUpAsBefore;
  }

  /** Whether somebody still has to choose a trucker. This is also true if the lineup only has the one whose offer has ended. */
  get needsTrucker(): boolean {
    return !this.trucker || (this.needsNewOffer && this.isLinedUpAsBefore);
  }

  get isDispatched(): boolean {
    return !!this.lineupJobScheduleShift?.hasLineupDispatchShift;
  }

  /** The driver on the accepted tender, or else the driver who is planned on the lineup. */
  get driverId(): Maybe<string> {
    return this.isAccepted
      ? this.acceptedBrokerTenderJobScheduleShift?.sellerOperationsContactId
      : this.lineupJobScheduleShift?.driverId;
  }

  get hasDriver(): boolean {
    return !!this.driverId;
  }

  get hasAcknowledgement(): boolean {
    return !!this.acceptedBrokerTenderJobScheduleShift?.idsOf('currentDriverAssignmentAcknowledgements')
      .length;
  }
}

export class ViewLineupShift extends lightCopy(
  'lineup-view-only',
  'lineup-job-schedule-shift',
  // prettier-ignore
  [
    'isReadyToDispatch', 'isBrokered', 'hasLineupDispatchShift', 'lineup', 'jobScheduleShift', 'lineupDispatchShift',
    'trucker', 'driver', 'trailerClassification', 'trailerClassificationEquivalentType', 'excludeFromLineupScenarios',
    'isExpectingTimeCard', 'notifyDriverOnLateShiftAssignment', 'meta',
  ],
) {
  /**
   * Whether the next dispatch of the lineup will offer this shift. Load its planned shift first. If that is missing, it was
   * deleted, and this is false.
   */
  get isWaitingForDispatch(): boolean {
    if (!this.isReadyToDispatch || this.hasLineupDispatchShift) return false;
    const shift = this.use(Store).peek('lineup-view-only.job-schedule-shift', this.jobScheduleShiftId);

    return !!shift && !shift.cancelledAt && !this.isCalledOff;
  }

  /** Whether the plan was called off after the shift was marked as ready. The server would still order the truck. */
  get isCalledOff(): boolean {
    const plan = this.jobScheduleShift?.job?.jobProductionPlan;

    return !!plan && isCalledOff(plan);
  }
}

export class ViewTenderShift extends lightCopy(
  'lineup-view-only',
  'tender-job-schedule-shift',
  // prettier-ignore
  [
    'cancelledAt', 'tenderType', 'currentDriverAssignmentAcknowledgements', 'sellerOperationsContact',
    'sellerOperationsContactDraft', 'tractor', 'trailer', 'brokerTender',
  ],
) {}

export class ViewTender extends lightCopy('lineup-view-only', 'broker-tender', ['status', 'createdAt'], {
  seller: belongsTo('trucker'),
}) {}

export class ViewAcknowledgement extends lightCopy('lineup-view-only', 'driver-assignment-acknowledgement') {}

export const PlainCopies = lightCopies('lineup-view-only', {
  'trailer-classification': ['name'],
  tractor: ['number', 'inService'],
  trailer: ['number', 'inService'],
  'file-attachment': ['fileName', 'objectKey'],
  'labor-classification': ['name'],
  'project-labor-classification': ['project', 'laborClassification'],
});
