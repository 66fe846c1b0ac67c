import { lightCopies, lightCopy } from '@data/records/record';
import { joinPresent } from '@lib/text/join';

const FOLDER = 'user-sourced-material-transaction';

export class UserSourcedTimeCard extends lightCopy(FOLDER, 'time-card', [
  'serviceTypeUnitOfMeasureQuantities',
  'tenderJobScheduleShift',
]) {
  get isCustomerCostPluses() {
    return this.serviceTypeUnitOfMeasureQuantities.filter((line) => line.isCustomerCostPlus === true);
  }

  get isCustomerCostPlus(): boolean {
    return this.isCustomerCostPluses.length > 0;
  }
}

export class UserSourcedTender extends lightCopy(FOLDER, 'tender', ['status', 'polymorphicType', 'rates']) {}

export class UserSourcedBrokerTender extends lightCopy(
  FOLDER,
  'broker-tender',
  [],
  {},
  { extends: UserSourcedTender },
) {}

export class UserSourcedCustomerTender extends lightCopy(
  FOLDER,
  'customer-tender',
  [],
  {},
  { extends: UserSourcedTender },
) {}

export class UserSourcedBillableUnit extends lightCopy(FOLDER, 'service-type-unit-of-measure', [
  'serviceType',
  'unitOfMeasure',
]) {
  get isMaterial(): boolean {
    return this.serviceType?.isMaterial ?? false;
  }

  get isTransportation(): boolean {
    return this.serviceType?.isTransportation ?? false;
  }

  get isTon(): boolean {
    return this.unitOfMeasure?.isTon ?? false;
  }

  get label(): string {
    return joinPresent([this.serviceType?.name, this.unitOfMeasure?.name], ' / ');
  }

  get shortLabel(): string {
    return joinPresent([this.serviceType?.abbreviation, this.unitOfMeasure?.abbreviation], ' / ');
  }
}

export class UserSourcedServiceType extends lightCopy(FOLDER, 'service-type', [
  'name',
  'abbreviation',
  'unitOfMeasures',
]) {
  get isMaterial(): boolean {
    return this.name === 'Material';
  }

  get isTransportation(): boolean {
    return this.name === 'Transportation';
  }
}

export class UserSourcedUnit extends lightCopy(FOLDER, 'unit-of-measure', [
  'name',
  'abbreviation',
  'isQuantified',
  'serviceTypes',
]) {
  get isTon() {
    return this.name === 'Ton';
  }
}

export const PlainCopies = lightCopies(FOLDER, {
  'service-type-unit-of-measure-quantity': ['isCustomerCostPlus'],
  rate: ['name', 'pricePerUnit', 'serviceTypeUnitOfMeasure'],
});
