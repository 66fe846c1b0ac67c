import { view } from '@data/records/record';

const FOLDER = 'crew-requirement.overlapping';

export class OverlappingCrewRequirement extends view(FOLDER, 'crew-requirement', [
  'startAtEffective',
  'endAtEffective',
  'jobProductionPlan',
]) {}

export class OverlappingLaborRequirement extends view(
  FOLDER,
  'labor-requirement',
  ['resourceClassification', 'resource'],
  {},
  { extends: OverlappingCrewRequirement },
) {}

export class OverlappingEquipmentRequirement extends view(
  FOLDER,
  'equipment-requirement',
  ['resourceClassification', 'resource'],
  {},
  { extends: OverlappingCrewRequirement },
) {}

export class OverlappingPlan extends view(FOLDER, 'job-production-plan', [
  'customer',
  'jobName',
  'jobNumber',
]) {}

export class OverlappingLaborer extends view(FOLDER, 'laborer', ['user']) {}

// Of the rest only the id is needed.
export class OverlappingCustomer extends view(FOLDER, 'customer') {}

export class OverlappingEquipment extends view(FOLDER, 'equipment') {}

export class OverlappingEquipmentClassification extends view(FOLDER, 'equipment-classification') {}

export class OverlappingLaborClassification extends view(FOLDER, 'labor-classification') {}

export class OverlappingUser extends view(FOLDER, 'user') {}
