import { belongsTo, hasMany, string, boolean, dateTime, json, list, meta } from '@core/store/fields';
import { record } from '@data/records/record';
import { DEFAULT_SKIP_MATERIAL_TRANSACTION_SHIFT_SKEW_VALIDATION } from './material-transaction';

export const DEFAULT_ENABLE_LINK_INVOICED = false;

/** Saving one links many tickets to a shift in one request. */
export class MaterialTransactionShiftAssignment extends record('material-transaction-shift-assignment', {
  materialTransactionIds: list<string>(),
  skipMaterialTransactionShiftSkewValidation: boolean({
    default: DEFAULT_SKIP_MATERIAL_TRANSACTION_SHIFT_SKEW_VALIDATION,
  }),
  enableLinkInvoiced: boolean({ default: DEFAULT_ENABLE_LINK_INVOICED }),
  comment: string,
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),

  /**
   * If this is false after the save, the tickets were invoiced already. The server has stored the request, but has not linked
   * them.
   */
  isProcessed: boolean({ default: false, readOnly: true }),
  assignmentResults: json,
  createdAt: dateTime({ readOnly: true }),
  trucker: belongsTo('trucker'),
  broker: belongsTo('broker'),
  jobProductionPlan: belongsTo('job-production-plan'),
  createdBy: belongsTo('user'),
  brokerTender: belongsTo('broker-tender'),
  timeCards: hasMany('time-card'),
  meta: meta<{ can_delete: boolean }>(),
}) {
  get canDelete() {
    return this.meta.can_delete ?? false;
  }
}
