import { belongsTo, boolean, dateTime, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { isWithdrawn } from './open-shifts';
import { BUYER_MOVES, isAcceptedTenderStatus, SELLER_MOVES, type TenderStatus } from './tender-statuses';

/** An offer of a job's shifts by a buyer to a seller. To change its status, save a tender action. */
export class Tender extends record('tender', {
  status: string<TenderStatus>({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  endAt: dateTime({ readOnly: true }),
  polymorphicType: string({ readOnly: true }),
  isTimeCardStartAtEvidenceRequired: boolean({ readOnly: true }),
  job: belongsTo('job'),
  buyer: belongsTo(['customer', 'broker']),
  seller: belongsTo(['broker', 'trucker']),
  sellerFinancialContact: belongsTo('user'),
  tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', { inverse: 'tender' }),
  tenderStatusChanges: hasMany('tender-status-change', { inverse: 'tender' }),
  rates: hasMany('rate', { inverse: 'rated' }),
  driverDayTimeCardConstraints: hasMany('shift-set-time-card-constraint', { readOnly: true }),
}) {
  get isAccepted() {
    return isAcceptedTenderStatus(this.status);
  }

  get buyerNewStatusOptions(): readonly TenderStatus[] {
    return (this.status && BUYER_MOVES[this.status]) ?? [];
  }

  get sellerNewStatusOptions(): readonly TenderStatus[] {
    return (this.status && !isWithdrawn(this) && SELLER_MOVES[this.status]) || [];
  }
}
