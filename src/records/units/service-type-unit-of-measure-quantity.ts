import { belongsTo, boolean, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { isBlank } from '@lib/values/presence';

export const DEFAULT_PREMIUM_HOURS_QUANTITY = 0;
export const DEFAULT_TOLLS_PAID_QUANTITY = 0;

/**
 * A line of a time card. The fields with "Customer" are what the customer pays, and those with "Broker" what the trucker gets.
 */
export class ServiceTypeUnitOfMeasureQuantity extends record('service-type-unit-of-measure-quantity', {
  quantity: number,
  explicitQuantity: number,
  calculatedQuantity: number({ readOnly: true }),
  userCanMutate: boolean({ readOnly: true }),
  showOnTimeCard: boolean({ readOnly: true }),
  isQuantitySetBeforeValidation: boolean({ readOnly: true }),
  isQuantityDelegatedToTimeCardTruckerTotalMinutes: boolean({ readOnly: true }),

  quantityCustomer: number({ readOnly: true }),
  rateAmountCustomer: number({ readOnly: true }),
  rateStatusCustomer: string({ readOnly: true }),
  amountCustomer: number({ readOnly: true }),
  calculatedAmountCustomer: number({ readOnly: true }),
  costPlusRateAmountCustomer: number({ readOnly: true }),
  isCustomerCostPlus: boolean({ readOnly: true }),

  quantityBroker: number({ readOnly: true }),
  rateAmountBroker: number({ readOnly: true }),
  rateStatusBroker: string({ readOnly: true }),
  rateAdjustmentsAmountBroker: number({ readOnly: true }),
  rateBaseAmountBroker: number({ readOnly: true }),
  baseAmountBroker: number({ readOnly: true }),
  amountBroker: number({ readOnly: true }),

  quantifies: belongsTo('quantifies', { polymorphic: true, inverse: 'serviceTypeUnitOfMeasureQuantities' }),
  serviceTypeUnitOfMeasure: belongsTo('service-type-unit-of-measure'),
}) {
  get serviceType(): RecordOf<'service-type'> | null {
    return this.serviceTypeUnitOfMeasure?.serviceType ?? null;
  }

  get unitOfMeasure(): RecordOf<'unit-of-measure'> | null {
    return this.serviceTypeUnitOfMeasure?.unitOfMeasure ?? null;
  }

  get label(): string {
    return this.serviceTypeUnitOfMeasure?.label ?? '';
  }

  get isShortfall(): boolean {
    return this.serviceType?.isShortfall ?? false;
  }

  get isTransportationHour(): boolean {
    return this.serviceTypeUnitOfMeasure?.isTransportationHour ?? false;
  }

  /** Whether the quantity follows from the times of the card. It does on a new card until somebody enters other hours. */
  get takesHoursOfTimes(): boolean {
    return this.isNew && this.isTransportationHour && isBlank(this.quantity);
  }

  get isTransportationTravelHour(): boolean {
    return this.serviceTypeUnitOfMeasure?.isTransportationTravelHour ?? false;
  }

  get isTransportationUnloadedTrips(): boolean {
    return Boolean(this.serviceType?.isTransportation && this.unitOfMeasure?.isUnloadedTrip);
  }

  get isTravelBeforeHour(): boolean {
    return this.unitOfMeasure?.isTravelBeforeHour ?? false;
  }

  get isTravelDuringHour(): boolean {
    return this.unitOfMeasure?.isTravelDuringHour ?? false;
  }

  get isTravelAfterHour(): boolean {
    return this.unitOfMeasure?.isTravelAfterHour ?? false;
  }

  get isOvertimeHour(): boolean {
    return this.unitOfMeasure?.isOvertimeHour ?? false;
  }
}
