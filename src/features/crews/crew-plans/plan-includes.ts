/** What the crew screens show of a plan: its people and machines, and the plan's own labels. */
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
