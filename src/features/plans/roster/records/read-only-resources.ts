import { lightCopies, lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

const FOLDER = 'crew-requirement.read-only';

export class ReadOnlyEquipment extends lightCopy(FOLDER, 'equipment', [
  'externalEquipmentId',
  'isActive',
  'nickname',
  'equipmentClassification',
]) {
  get crewType() {
    return 'equipment' as const;
  }

  get classificationName(): Maybe<string> {
    return this.equipmentClassification?.name;
  }
}

export class ReadOnlyLaborer extends lightCopy(FOLDER, 'laborer', [
  'nickname',
  'isActive',
  'laborClassification',
  'user',
]) {
  get crewType() {
    return 'labor' as const;
  }

  get classificationName(): Maybe<string> {
    return this.laborClassification?.name;
  }
}

export class ReadOnlyEquipmentClassification extends lightCopy(FOLDER, 'equipment-classification', [
  'name',
  'abbreviation',
]) {
  get label(): string {
    return `${this.name ?? ''}: ${this.abbreviation ?? ''}`;
  }
}

export class ReadOnlyCrewBroker extends lightCopy(FOLDER, 'broker') {}

export const PlainCopies = lightCopies(FOLDER, {
  'labor-classification': ['name'],
  user: ['name', 'mobileNumber', 'mobileNumberFormatted', 'customerMemberships'],
  customer: ['companyName', 'broker'],
  'customer-membership': ['organization', 'user'],
});
