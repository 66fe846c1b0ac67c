import {
  BusinessUnitPicker,
  CustomerPicker,
  TruckerPicker,
} from '@features/record-controls/pickers/organization-pickers';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import type { InBranch } from '@features/record-controls/pickers/use-branch-id';
import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import type { ClearableProps } from '@ui/inputs/input-props';
import type { ComponentType } from 'react';

/** Returns a filter that appears when the user has chosen a branch. It offers the records of that branch. */
const ofBranch = (Picker: ComponentType<ClearableProps<string> & InBranch>, filter: Filter = {}): Filter => ({
  ...filter,
  input(props, { screen }) {
    const branchId = screen.filterValue('branch');

    return (branchId || props.value) && <Picker {...props} branchId={branchId} />;
  },
});

/** The administrators' page covers all branches, so it also lets the user choose one. */
export const ADMIN_FILTERS = {
  branch: recordFilters.branch({ sentAs: 'broker' }),
  customer: ofBranch(CustomerPicker),
  trucker: ofBranch(TruckerPicker),
  businessUnit: ofBranch(BusinessUnitPicker, { as: 'businessUnit', sentAs: 'business_unit' }),
  jobNumber: filters.text({ sentAs: 'job_number' }),
};

/** The filters that another branch clears. */
export const WITHIN_BRANCH = ['customer', 'trucker', 'businessUnit'];
