import { view } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

const FOLDER = 'crew-requirement.read-only';

export class ReadOnlyLaborer extends view(FOLDER, 'laborer', [
  'nickname',
  'isActive',
  'laborClassification',
  'user',
]) {}

export class ReadOnlyEquipment extends view(FOLDER, 'equipment', [
  'externalEquipmentId',
  'isActive',
  'nickname',
  'equipmentClassification',
]) {
  get externalId(): Maybe<string> {
    return this.externalEquipmentId;
  }
}

export class ReadOnlyLaborClassification extends view(FOLDER, 'labor-classification', ['name']) {}

export class ReadOnlyEquipmentClassification extends view(FOLDER, 'equipment-classification', [
  'name',
  'abbreviation',
]) {
  get label(): string {
    return `${this.name ?? ''}: ${this.abbreviation ?? ''}`;
  }
}

export class ReadOnlyCrewUser extends view(FOLDER, 'user', [
  'name',
  'mobileNumber',
  'mobileNumberFormatted',
]) {}

export class ReadOnlyCrewCustomer extends view(FOLDER, 'customer', ['companyName', 'broker']) {}

export class ReadOnlyCrewBroker extends view(FOLDER, 'broker') {}
