import { belongsTo, hasMany, string, boolean, dateTime, json, list, meta } from '@core/store/fields';
import { record } from '@data/records/record';
import { DEFAULT_SKIP_MATERIAL_TRANSACTION_SHIFT_SKEW_VALIDATION } from './material-transaction';

export const DEFAULT_ENABLE_LINK_INVOICED = false;

/** Links many tickets to one shift in one request. */
export class MaterialTransactionShiftAssignment extends record('material-transaction-shift-assignment', {
  materialTransactionIds: list<string>(),
  skipMaterialTransactionShiftSkewValidation: boolean({
    default: DEFAULT_SKIP_MATERIAL_TRANSACTION_SHIFT_SKEW_VALIDATION,
  }),
  enableLinkInvoiced: boolean({ default: DEFAULT_ENABLE_LINK_INVOICED }),
  comment: string,
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),

  /** False after the save: the tickets were invoiced, and the server only noted the request. */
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
