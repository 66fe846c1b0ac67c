import { belongsTo, boolean, string } from '@core/store/fields';
import type { IncludeTree } from '@data/records/includes';
import { record } from '@data/records/record';
import { capitalize } from '@lib/text/casing';

/** The includes that a billable unit needs for its label and its flags. */
export const STUOM_INCLUDES: IncludeTree = [
  { 'service-type-unit-of-measure': ['service-type', 'unit-of-measure'] },
];

type UnitFlag = `is${string}` & keyof NonNullable<ServiceTypeUnitOfMeasure['unitOfMeasure']>;

/** A billable unit, such as the hour of transportation: a service type, and the unit in which it is counted. */
export class ServiceTypeUnitOfMeasure extends record('service-type-unit-of-measure', {
  name: string({ readOnly: true }),
  areQuantitiesCreatedAutomatically: boolean,
  isQuantitySetBeforeValidation: boolean,
  jobCoefficientMethod: string,
  isQuantifiable: boolean,
  userCanAssign: boolean,
  isSupplementalQuantifiable: boolean,
  serviceType: belongsTo('service-type'),
  unitOfMeasure: belongsTo('unit-of-measure'),
}) {
  /** "Transportation / Hour". Empty until the service type and the unit are loaded. */
  get label(): string {
    return this.serviceType && this.unitOfMeasure ? this.labelComputed : '';
  }

  get labelComputed(): string {
    return `${this.serviceType?.name ?? ''} / ${this.unitOfMeasureName}`;
  }

  /** "Transportation Hour", the name that the server uses in its messages. */
  get serverLabel(): string {
    return `${capitalize(this.serviceType?.name)} ${capitalize(this.unitOfMeasureName)}`;
  }

  /** "Trans / hr", the label for narrow columns. */
  get shortLabel(): string {
    return `${this.serviceType?.abbreviation ?? ''} / ${this.unitOfMeasure?.abbreviation ?? ''}`;
  }

  get unitOfMeasureName(): string {
    return this.unitOfMeasure?.name ?? '';
  }

  get isMaterial(): boolean {
    return this.serviceType?.isMaterial ?? false;
  }

  get isShortfall(): boolean {
    return this.serviceType?.isShortfall ?? false;
  }

  get isTransportation(): boolean {
    return this.serviceType?.isTransportation ?? false;
  }

  get isDisallowed(): boolean {
    return Boolean(this.serviceType?.isManagement) || this.#unit('isCalculated');
  }

  get isTransportationHour() {
    return this.isTransportation && this.#unit('isHour');
  }

  get isTransportationHeldHour() {
    return this.isTransportation && this.#unit('isHeldHour');
  }

  get isTransportationPremiumHour() {
    return this.isTransportation && this.#unit('isPremiumHour');
  }

  get isTransportationMaintenanceHour() {
    return this.isTransportation && this.#unit('isMaintenanceHour');
  }

  get isTransportationTravelHour() {
    return this.isTransportation && this.#unit('isTravelHour');
  }

  get isTransportationJobSiteHour() {
    return this.isTransportation && this.#unit('isJobSiteHour');
  }

  get isShortfallBrokerAmount() {
    return this.isShortfall && this.#unit('isBrokerAmount');
  }

  get isShortfallCustomerAmount() {
    return this.isShortfall && this.#unit('isCustomerAmount');
  }

  get isQuantified() {
    return this.#unit('isQuantified');
  }

  /** Whether the unit is the hour, for any type of service. */
  get isUnitOfMeasureHour() {
    return this.#unit('isHour');
  }

  get isOvertimeHour() {
    return this.#unit('isOvertimeHour');
  }

  get isTon() {
    return this.#unit('isTon');
  }

  get isTonMile() {
    return this.#unit('isTonMile');
  }

  get isTonMinute() {
    return this.#unit('isTonMinute');
  }

  get isLoad() {
    return this.#unit('isLoad');
  }

  get isLoadMile() {
    return this.#unit('isLoadMile');
  }

  get isLoadMinute() {
    return this.#unit('isLoadMinute');
  }

  get isLoadFactorHour() {
    return this.#unit('isLoadFactorHour');
  }

  get isFuelSurchargeLoad() {
    return this.#unit('isFuelSurchargeLoad');
  }

  get isUnloadedTrip() {
    return this.#unit('isUnloadedTrip');
  }

  #unit(flag: UnitFlag): boolean {
    return this.unitOfMeasure?.[flag] === true;
  }
}
