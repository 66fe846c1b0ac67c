import type { FakeKind } from './fake-kinds';

/** Kinds of fake by an attribute's wire key. */
export type MaskedAttributes = Readonly<Record<string, FakeKind>>;

/** Keys that mean the same on every resource, so that a new type is masked without being listed. */
export const ATTRIBUTES_TO_MOCK: MaskedAttributes = {
  'company-name': 'company-name',
  'broker-name': 'company-name',
  'customer-name': 'company-name',
  'customer-company-name': 'company-name',
  'trucker-name': 'company-name',
  'developer-name': 'company-name',
  'organization-name': 'company-name',
  'material-supplier-name': 'company-name',
  'user-name': 'name',
  'driver-name': 'name',
  'planner-name': 'name',
  'project-manager-name': 'name',
  'contractor-name': 'name',
  'contact-name': 'name',
  'chosen-name': 'name',
  'creator-name': 'name',
  'masquerade-name': 'name',
  'rejected-by-name': 'name',
  'email-address': 'email-address',
  'mobile-number': 'mobile-number',
  'phone-number': 'mobile-number',
  'mobile-number-formatted': 'mobile-number-formatted',
  'phone-number-formatted': 'mobile-number-formatted',
  'job-name': 'job-name',
  'project-name': 'job-name',
  'job-site-name': 'job-name',
  'material-site-name': 'job-name',
  'material-type-name': 'material-type',
  address: 'address',
  'address-formatted': 'address',
  'company-address': 'address',
  'company-address-formatted': 'address',
  'parking-address': 'address',
  'parking-address-formatted': 'address',
  'start-site-address': 'address',
  'start-site-address-formatted': 'address',
  'job-site-address': 'address',
  'job-site-address-formatted': 'address',
  'external-employee-id': 'external-id',
  'external-laborer-id': 'external-id',
  'effective-external-laborer-id': 'external-id',
};

/** Keys whose meaning depends on the resource, by wire type. */
export const MODELS_TO_MOCK: Readonly<Record<string, MaskedAttributes>> = {
  users: { name: 'name' },
  laborers: { nickname: 'name' },
  'incident-participants': { name: 'name' },
  'keep-truckin-users': { 'first-name': 'name', 'last-name': 'name', 'carrier-name': 'company-name' },
  customers: { 'qualified-name': 'company-name' },
  developers: { name: 'company-name' },
  contractors: { name: 'company-name' },
  'material-suppliers': { name: 'company-name' },
  'equipment-suppliers': { name: 'company-name' },
  projects: { name: 'job-name' },
  'job-sites': { name: 'job-name' },
  'material-sites': { name: 'job-name' },
  'parking-sites': { name: 'job-name' },
  'equipment-movement-requirement-locations': { name: 'job-name' },
  'job-production-plan-locations': { name: 'job-name' },
  'job-production-plans': { 'template-name': 'job-name' },
  'material-types': {
    name: 'base-material-name',
    'base-qualified-name': 'base-material-name',
    'display-name': 'material-type',
    'qualified-name': 'material-type',
    'fully-qualified-name': 'material-type',
  },
  'material-type-labels': {
    name: 'base-material-name',
    'display-name': 'material-type',
    'fully-qualified-name': 'material-type',
  },
  'job-production-plan-material-types': {
    'display-name': 'material-type',
    'explicit-display-name': 'material-type',
  },
  'cost-codes': { code: 'cost-code', description: 'description' },
  'project-cost-classifications': { name: 'project-cost-classification-name' },
  'project-revenue-classifications': { name: 'classification' },
  'project-revenue-items': { description: 'project-revenue-item-name' },
};

/** Attributes and meta keys that hold an object, or a list of them, with private members. */
export const MEMBERS_TO_MOCK: Readonly<Record<string, MaskedAttributes>> = {
  contacts: { name: 'name', mobile_number: 'mobile-number' },
  'raw-data': { buyer_name: 'company-name', material_description: 'material-type' },
};
