import { belongsTo, hasMany, json, number, transformed } from '@core/store/fields';
import { record } from '@data/records/record';
import type { OutgoingResource } from '@data/server/document';
import { asShortfallShares } from './time-card-shortfall-allocation-quantity';

/** Saving one asks the server to spread a driver day's shortfall over its time cards. */
export class DriverDayShortfallAllocation extends record('driver-day-shortfall-allocation', {
  quantity: number,
  timeCardIds: json<readonly (number | string)[]>(),
  shiftSetTimeCardConstraintIds: json<readonly (number | string)[]>(),
  timeCardShortfallAllocationQuantitiesAttributes: transformed(asShortfallShares, { default: () => [] }),

  serviceTypeUnitOfMeasure: belongsTo('service-type-unit-of-measure'),
  timeCards: hasMany('time-card'),
  driverDayTimeCardConstraints: hasMany('shift-set-time-card-constraint'),
  jobs: hasMany('job'),
  tenders: hasMany('tender'),
  rates: hasMany('rate'),
  serviceTypeUnitOfMeasureQuantities: hasMany('service-type-unit-of-measure-quantity'),
}) {
  /** The server wants the unit's id as an attribute, too. */
  override beforeSave({ attributes }: OutgoingResource): void {
    attributes['service-type-unit-of-measure-id'] = this.serviceTypeUnitOfMeasureId;
  }
}
