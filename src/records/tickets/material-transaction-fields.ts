import { belongsTo, hasMany, string, number, boolean, dateTime, meta } from '@core/store/fields';
import type { Zone } from '@lib/dates/zone';
import type { TicketStatus } from './material-transaction-status';

/**
 * The fields that the full ticket and its light copy have in common. Other records declare the inverses, and only for the full
 * ticket.
 */
export const materialTransactionFields = {
  status: string<TicketStatus>({ readOnly: true }),
  ticketNumber: string,
  transactionAt: dateTime,
  timeZoneId: string<Zone>({ readOnly: true }),
  isVoided: boolean,
  grossWeightLbs: number,
  tareWeightLbs: number,
  netWeightLbs: number,
  maxGvmWeightLbs: number,
  /** The minutes since the truck's previous load. */
  cycleMinutes: number({ readOnly: true }),
  likelyJobProductionPlanId: string({ readOnly: true }),
  skipPopulateOriginDestinationFromShift: boolean({ sent: 'whileOn' }),
  skipMaterialTransactionShiftSkewValidation: boolean({ sent: 'whileOn' }),
  createdAt: dateTime({ readOnly: true }),
  updatedAt: dateTime({ readOnly: true }),

  trip: belongsTo('trip'),
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),
  jobProductionPlan: belongsTo('job-production-plan'),
  materialType: belongsTo('material-type'),
  materialSite: belongsTo('material-site'),
  materialSupplier: belongsTo('material-supplier'),
  materialMixDesign: belongsTo('material-mix-design'),
  salesCustomer: belongsTo('customer'),
  source: belongsTo(['user', 'raw-material-transaction', 'ticket-report-dispatch']),
  diversion: belongsTo('material-transaction-diversion'),
  materialTransactionCostCodeAllocation: belongsTo('material-transaction-cost-code-allocation'),
  materialUnitOfMeasureQuantities: hasMany('material-unit-of-measure-quantity'),
  materialTransactionStatusChanges: hasMany('material-transaction-status-change'),

  meta: meta<{
    material_type_display_name: string;
    material_type_not_in_scope_reason: string | null;
    new_status_options: TicketStatus[];
  }>(),
};
