import { splitCommaList } from '@lib/lists/membership';
import type { Filter, FilterInputProps } from '@ui/filters/filter';
import type { ClearableProps, InputProps } from '@ui/inputs/input-props';
import type { ComponentType } from 'react';
import { ServiceTypeUnitOfMeasurePicker, TrailerClassificationPicker } from './classification-pickers';
import {
  BaseMaterialTypePicker,
  MaterialSitePicker,
  MaterialSupplierPicker,
  MaterialTypePicker,
} from './material-pickers';
import {
  BranchPicker,
  BusinessUnitPicker,
  CustomerPicker,
  DeveloperPicker,
  TruckerPicker,
} from './organization-pickers';
import { UserPicker } from './people-pickers';
import { ProjectPicker } from './project-picker';

type Picker = ComponentType<
  ClearableProps<string> | (InputProps<readonly string[], string[]> & { isMultiple: true })
>;

interface RecordFilter extends Filter {
  /** If true, the user can choose several records. The filter's text is their ids, joined by commas. */
  isMultiple?: boolean;
}

/** Lets a picker for several records edit the text of a filter. */
export function asCommaList(props: FilterInputProps) {
  return {
    ...props,
    isMultiple: true as const,
    value: splitCommaList(props.value),
    onChange: (ids: string[]) => props.onChange(ids.join(',')),
  };
}

const filterOf =
  (Picker: Picker) =>
  ({ isMultiple, ...filter }: RecordFilter = {}): Filter => ({
    input: (props) => (isMultiple ? <Picker {...asCommaList(props)} /> : <Picker {...props} />),
    ...filter,
  });

/** Filters for `filteredScreen`. Each chooses among the records of the branch in view. */
export const recordFilters = {
  branch: filterOf(BranchPicker),
  businessUnit: filterOf(BusinessUnitPicker),
  customer: filterOf(CustomerPicker),
  developer: filterOf(DeveloperPicker),
  materialSite: filterOf((props) => <MaterialSitePicker {...props} offersFormer />),
  materialSupplier: filterOf(MaterialSupplierPicker),
  materialType: filterOf((props) => <MaterialTypePicker {...props} offersFormer />),
  project: filterOf(ProjectPicker),
  serviceTypeUnitOfMeasure: filterOf(ServiceTypeUnitOfMeasurePicker),
  trailerClassification: filterOf(TrailerClassificationPicker),
  trucker: filterOf(TruckerPicker),
  user: filterOf(UserPicker),

  /** The filter's text is the qualified name of a root of the material tree. */
  baseMaterialType: (filter: Filter = {}): Filter => ({
    input: (props) => <BaseMaterialTypePicker {...props} />,
    ...filter,
  }),
};
