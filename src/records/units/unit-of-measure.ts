import { boolean, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { convertQuantityToMetric, type QuantityConversion } from '@lib/units/quantity';

/** The names of the units for the hours of the way to, during and from the work. */
export const TRAVEL_HOURS = ['Travel Before Hour', 'Travel During Hour', 'Travel After Hour'];

export class UnitOfMeasure extends record('unit-of-measure', {
  name: string,
  abbreviation: string,
  /** The kind of measure: "mass", "volume", "area", "time"… */
  metric: string,
  isQuantified: boolean,
  isCalculated: boolean,
  serviceTypes: hasMany('service-type', { inverse: 'unitOfMeasures' }),
}) {
  get label() {
    return this.name ?? '';
  }

  get abbrLabel() {
    return this.abbreviation || this.label;
  }

  /** Whether a plan can show its tons in this unit. */
  get isValidMetricForJobProductionPlan() {
    return ['mass', 'volume', 'area'].includes(this.metric ?? '');
  }

  get isHour() {
    return this.name === 'Hour';
  }

  get isHeldHour() {
    return this.name === 'Held Hour';
  }

  get isPremiumHour() {
    return this.name === 'Premium Hour';
  }

  get isMaintenanceHour() {
    return this.name === 'Maintenance Hour';
  }

  get isOvertimeHour() {
    return this.name === 'Overtime Hour';
  }

  get isTravelHour() {
    return (
      this.isTravelBeforeHour ||
      this.isTravelDuringHour ||
      this.isTravelAfterHour ||
      this.name === 'Travel Hour'
    );
  }

  get isJobSiteHour() {
    return this.name === 'Job Site Hour';
  }

  get isTravelBeforeHour() {
    return this.name === 'Travel Before Hour';
  }

  get isTravelDuringHour() {
    return this.name === 'Travel During Hour';
  }

  get isTravelAfterHour() {
    return this.name === 'Travel After Hour';
  }

  get isBrokerAmount() {
    return this.name === 'Broker Amount';
  }

  get isCustomerAmount() {
    return this.name === 'Customer Amount';
  }

  get isTon() {
    return this.name === 'Ton';
  }

  get isTonMile() {
    return this.name === 'Ton Mile';
  }

  get isTonMinute() {
    return this.name === 'Ton Minute';
  }

  get isLoad() {
    return this.name === 'Load';
  }

  get isLoadMile() {
    return this.name === 'Load Mile';
  }

  get isLoadMinute() {
    return this.name === 'Load Minute';
  }

  get isLoadFactorHour() {
    return this.name === 'Load Factor Hour';
  }

  get isFuelSurchargeLoad() {
    return this.name === 'Fuel Surcharge Load';
  }

  get isUnloadedTrip() {
    return this.name === 'Unloaded Trip';
  }

  /** Converts tons to this unit, or with `inverse` back to tons. Returns undefined if that is impossible. */
  convertQuantityToMetric(conversion: QuantityConversion): number | undefined {
    return convertQuantityToMetric(this, conversion);
  }
}
