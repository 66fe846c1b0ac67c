/** The parts of a plan that crew screens show: its people, its machines and its labels. */
export const PLAN_INCLUDES = [
  'customer',
  'planner',
  'project-manager',
  'business-unit',
  'project',
  'job-site',
  'labor-requirements',
  'labor-requirements.resource',
  'labor-requirements.resource-classification',
  'labor-requirements.user',
  'equipment-requirements',
  'equipment-requirements.resource',
  'equipment-requirements.resource-classification',
];
