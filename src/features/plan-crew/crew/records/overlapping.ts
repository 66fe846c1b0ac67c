import { lightCopy } from '@data/records/record';

const FOLDER = 'crew-requirement.overlapping';

export class OverlappingCrewRequirement extends lightCopy(FOLDER, 'crew-requirement', [
  'startAtEffective',
  'endAtEffective',
  'jobProductionPlan',
]) {}

export class OverlappingLaborRequirement extends lightCopy(
  FOLDER,
  'labor-requirement',
  ['resourceClassification', 'resource'],
  {},
  { extends: OverlappingCrewRequirement },
) {}

export class OverlappingEquipmentRequirement extends lightCopy(
  FOLDER,
  'equipment-requirement',
  ['resourceClassification', 'resource'],
  {},
  { extends: OverlappingCrewRequirement },
) {}

export class OverlappingPlan extends lightCopy(FOLDER, 'job-production-plan', [
  'customer',
  'jobName',
  'jobNumber',
  'status',
]) {}

export class OverlappingLaborer extends lightCopy(FOLDER, 'laborer', ['user']) {
  get resourceIdentifier(): string | null {
    return this.userId;
  }
}

// The types below need only their id.
export class OverlappingCustomer extends lightCopy(FOLDER, 'customer') {}

export class OverlappingEquipment extends lightCopy(FOLDER, 'equipment') {
  get resourceIdentifier(): string {
    return this.id;
  }
}

export class OverlappingEquipmentClassification extends lightCopy(FOLDER, 'equipment-classification') {}

export class OverlappingLaborClassification extends lightCopy(FOLDER, 'labor-classification') {}

export class OverlappingUser extends lightCopy(FOLDER, 'user') {}
