import { belongsTo, hasMany, meta } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { capitalize } from '@lib/text/casing';
import { compact, type Maybe } from '@lib/values/presence';
import { missingRateOf } from '@records/time-cards/missing-rate';
import { ownHours } from '@records/time-cards/own-hours';
import { endAtDateOf } from '@records/time-cards/total-minutes';
import { TRAVEL_HOURS } from '@records/units/unit-of-measure';
import { FinancialRights } from '@session/rights/financial-rights';

const FOLDER = 'job-production-plan.time-card-management';

export class ManagedCard extends lightCopy(
  FOLDER,
  'time-card',
  [
    'status',
    'ticketNumber',
    'startAt',
    'endAt',
    'downMinutes',
    'totalHours',
    'totalCustomerHours',
    'addressTimeZoneId',
    'customerAmount',
  ],
  {
    serviceTypeUnitOfMeasureQuantities: hasMany('service-type-unit-of-measure-quantity', { sync: true }),
    timeCardCostCodeAllocation: belongsTo('time-card-cost-code-allocation', { sync: true }),
    timeCardApprovalAudit: belongsTo('time-card-approval-audit', { sync: true }),
    invoices: hasMany('invoice', { sync: true }),
    fileAttachments: hasMany('file-attachment', { sync: true }),
    meta: meta<{ current_user_can_audit: boolean }>(),
  },
) {
  get endAtDate(): Date | null {
    return endAtDateOf(this);
  }

  get ownHours(): Maybe<number> {
    return ownHours(this);
  }

  get costCodeIds(): string[] {
    return compact(this.timeCardCostCodeAllocation?.details.map((detail) => detail.cost_code_id) ?? []).map(
      String,
    );
  }

  get missingRate(): string | undefined {
    const { canUserViewTruckerFinancials } = this.use(FinancialRights);

    return missingRateOf(this.serviceTypeUnitOfMeasureQuantities, canUserViewTruckerFinancials);
  }

  get appliedQuantities(): ManagedQuantity[] {
    return this.serviceTypeUnitOfMeasureQuantities.filter(({ isApplied }) => isApplied);
  }
}

export class ManagedQuantity extends lightCopy(FOLDER, 'service-type-unit-of-measure-quantity', [
  'quantity',
  'rateAmountBroker',
  'rateAmountCustomer',
  'rateStatusBroker',
  'rateStatusCustomer',
  'serviceTypeUnitOfMeasure',
]) {
  /** "Tp / travel after hr" */
  get label(): string | undefined {
    const unit = this.serviceTypeUnitOfMeasure;

    return unit
      ? capitalize(`${unit.serviceType?.abbreviation ?? ''} / ${unit.unitOfMeasure?.abbreviation ?? ''}`)
      : undefined;
  }

  /**
   * Whether the line has a rate on the side that the user may see. A shortfall's quantity is an amount of money, so it shows only
   * to users who may see amounts.
   */
  get isApplied(): boolean {
    const { canUserViewCustomerFinancials, canUserViewTruckerFinancials } = this.use(FinancialRights);
    const rate = canUserViewTruckerFinancials ? this.rateAmountBroker : this.rateAmountCustomer;
    const isShortfall = this.serviceTypeUnitOfMeasure?.serviceType?.name === 'Shortfall';

    return (this.quantity ?? 0) > 0 && (rate ?? 0) > 0 && (canUserViewCustomerFinancials || !isShortfall);
  }

  get isCustomerApplied(): boolean {
    return (this.quantity ?? 0) > 0 && (this.rateAmountCustomer ?? 0) > 0;
  }

  /** Whether this line pays the hours of the way to, during or from the work. */
  get isTransportationTravelHour(): boolean {
    return TRAVEL_HOURS.includes(this.serviceTypeUnitOfMeasure?.unitOfMeasure?.name ?? '');
  }
}

export class ManagedBillableUnit extends lightCopy(FOLDER, 'service-type-unit-of-measure', [
  'name',
  'serviceType',
  'unitOfMeasure',
]) {}

export class ManagedAudit extends lightCopy(FOLDER, 'time-card-approval-audit', ['note', 'user', 'meta']) {
  get currentUserCanDestroy() {
    return this.meta.current_user_can_destroy;
  }
}

export class ManagedInvoice extends lightCopy(FOLDER, 'invoice', ['status']) {}

export class ManagedBrokerInvoice extends lightCopy(
  FOLDER,
  'broker-invoice',
  [],
  {},
  { extends: ManagedInvoice },
) {}

export class ManagedTruckerInvoice extends lightCopy(
  FOLDER,
  'trucker-invoice',
  [],
  {},
  { extends: ManagedInvoice },
) {}

export const PlainCopies = lightCopies(FOLDER, {
  'service-type': ['name', 'abbreviation'],
  'unit-of-measure': ['name', 'abbreviation'],
  'time-card-cost-code-allocation': ['details'],
  'time-card-status-change': ['changedBy', 'changedAt', 'status', 'comment'],
  'file-attachment': ['fileName'],
});
