import { filters, lowerCased } from '@ui/filters/filters';

/** For lists of truckers: `filteredScreen({ ...TRUCKER_FILTERS })`. */
export const TRUCKER_FILTERS = {
  companyName: filters.search({
    label: 'Company name',
    sentAs: 'company-name',
    toServer: lowerCased,
  }),
  isActive: filters.yesNo({
    label: 'Status',
    default: 'true',
    yes: 'Active',
    no: 'Inactive',
    sentAs: 'is-active',
  }),
};
