export const ORGANIZATION_TYPES = [
  'broker',
  'customer',
  'trucker',
  'developer',
  'material-supplier',
] as const;

export type OrganizationType = (typeof ORGANIZATION_TYPES)[number];
