import { lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

const FOLDER = 'crew-requirement.read-only';

export class ReadOnlyLaborer extends lightCopy(FOLDER, 'laborer', [
  'nickname',
  'isActive',
  'laborClassification',
  'user',
]) {}

export class ReadOnlyEquipment extends lightCopy(FOLDER, 'equipment', [
  'externalEquipmentId',
  'isActive',
  'nickname',
  'equipmentClassification',
]) {
  get externalId(): Maybe<string> {
    return this.externalEquipmentId;
  }
}

export class ReadOnlyLaborClassification extends lightCopy(FOLDER, 'labor-classification', ['name']) {}

export class ReadOnlyEquipmentClassification extends lightCopy(FOLDER, 'equipment-classification', [
  'name',
  'abbreviation',
]) {
  get label(): string {
    return `${this.name ?? ''}: ${this.abbreviation ?? ''}`;
  }
}

export class ReadOnlyCrewUser extends lightCopy(FOLDER, 'user', [
  'name',
  'mobileNumber',
  'mobileNumberFormatted',
]) {}

export class ReadOnlyCrewCustomer extends lightCopy(FOLDER, 'customer', ['companyName', 'broker']) {}

export class ReadOnlyCrewBroker extends lightCopy(FOLDER, 'broker') {}
