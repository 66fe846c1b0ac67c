import { filters, lowerCased } from '@ui/filters/filters';

const companyName = filters.search({ label: 'Company name', toServer: lowerCased });
const status = { label: 'Status', yes: 'Active', no: 'Inactive' };
const accountingNumber = { label: 'Accounting number', isBarOnly: true };

export const BRANCH_CUSTOMER_FILTERS = {
  companyName,
  isActive: filters.yesNo({ ...status, default: 'true', searchDefault: 'all' }),
  brokerCustomerId: filters.text(accountingNumber),
};

export const ALL_CUSTOMER_FILTERS = {
  companyName,
  isActive: filters.yesNo({ ...status, default: 'all' }),
  brokerCustomerId: filters.text({ ...accountingNumber, toServer: lowerCased }),
};
