import { belongsTo, string } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

const NAME_AND_CONTACTS = ['companyName', 'defaultOperationsContact', 'defaultFinancialContact'] as const;

/** The organization whose members a page lists, with its default contacts. */
export class ListedOrganization extends lightCopy(
  'organization-memberships',
  'organization',
  [],
  {},
  { abstract: true },
) {}

export class ListedBroker extends lightCopy(
  'organization-memberships',
  'broker',
  [...NAME_AND_CONTACTS, 'defaultDispatchContact'],
  {},
  { extends: ListedOrganization },
) {}

export class ListedCustomer extends lightCopy(
  'organization-memberships',
  'customer',
  [...NAME_AND_CONTACTS, 'defaultDispatchContact', 'broker'],
  {},
  { extends: ListedOrganization },
) {}

export class ListedTrucker extends lightCopy(
  'organization-memberships',
  'trucker',
  NAME_AND_CONTACTS,
  {},
  { extends: ListedOrganization },
) {}

export class ListedDeveloper extends lightCopy(
  'organization-memberships',
  'developer',
  ['name'],
  {},
  { extends: ListedOrganization },
) {}

export class ListedMaterialSupplier extends lightCopy(
  'organization-memberships',
  'material-supplier',
  [],
  {
    companyName: string,
    defaultOperationsContact: belongsTo('user'),
    defaultFinancialContact: belongsTo('user'),
  },
  { extends: ListedOrganization },
) {}
