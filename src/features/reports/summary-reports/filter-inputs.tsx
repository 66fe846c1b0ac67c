import { useService } from '@core/services/use-service';
import type { RecordName } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Masking } from '@data/masking/masking';
import {
  MaterialSitePicker,
  MaterialSupplierPicker,
} from '@features/record-controls/pickers/material-pickers';
import {
  BranchPicker,
  BusinessUnitPicker,
  CustomerPicker,
  TruckerPicker,
} from '@features/record-controls/pickers/organization-pickers';
import { UserPicker } from '@features/record-controls/pickers/people-pickers';
import { ProjectPicker } from '@features/record-controls/pickers/project-picker';
import { asCommaList } from '@features/record-controls/pickers/record-filters';
import { humanize } from '@lib/text/casing';
import { compact } from '@lib/values/presence';
import type { FilterInputProps } from '@ui/filters/filter';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { SummaryFilter } from './summary-report';

/**
 * A filter by base material. Its values are the real names, also while private information is hidden. Only the labels are then
 * invented.
 */
const BaseMaterialInput = observer(function BaseMaterialInput(props: FilterInputProps) {
  const queryAll = useService(QueryAll);
  const masking = useService(Masking);

  const types = useComputedTask('base materials', function* () {
    const found = yield* queryAll.perform('material-type', {
      filter: { 'parent-material-type': '' },
      sort: 'qualified-name',
    });
    // Checks the parents again, because a server may ignore a filter without a value. No report matches a finer material.
    const topmost = found.filter(({ parentMaterialTypeId }) => !parentMaterialTypeId);
    return compact(topmost.map(({ qualifiedName }) => masking.unMock(qualifiedName)));
  });

  return (
    <Select<string>
      {...props}
      {...loadingProps(types)}
      blankLabel="Select a material type"
      options={(types.value ?? []).map((name) => ({
        value: name,
        label: masking.isOn ? masking.mock('base-material-name', name) : name,
      }))}
    />
  );
});

export const baseMaterial: SummaryFilter = {
  label: 'Base Material',
  input: (props) => <BaseMaterialInput {...props} />,
  mask: 'base-material-name',
};

export const textFilter = (label: string): SummaryFilter => ({
  label,
  input: ({ onChange, ...props }) => (
    <TextInput {...props} placeholder={label} onChange={(text) => onChange(text)} />
  ),
});

const records = (label: string, model: RecordName, input: SummaryFilter['input']): SummaryFilter => ({
  label,
  model,
  input,
  heading: `${humanize(model)}:`,
});

/** The filters with which the user picks records. */
export const recordFilter = {
  broker: records('Branch', 'broker', (props) => <BranchPicker {...asCommaList(props)} />),
  customer: records('Customer', 'customer', (props, branchId) => (
    <CustomerPicker {...asCommaList(props)} branchId={branchId} />
  )),
  trucker: records('Trucker', 'trucker', (props, branchId) => (
    <TruckerPicker {...asCommaList(props)} branchId={branchId} />
  )),
  businessUnit: records('Business Unit', 'business-unit', (props, branchId) => (
    <BusinessUnitPicker {...asCommaList(props)} branchId={branchId} />
  )),
  materialSupplier: records('Supplier', 'material-supplier', (props, branchId) => (
    <MaterialSupplierPicker {...asCommaList(props)} branchId={branchId} />
  )),
  materialSite: records('Material Site', 'material-site', (props, branchId) => (
    <MaterialSitePicker {...asCommaList(props)} branchId={branchId} offersFormer />
  )),
  planner: records('Planner', 'user', (props) => <UserPicker {...asCommaList(props)} />),
  project: records('Project', 'project', (props, branchId) => (
    <ProjectPicker {...props} branchId={branchId} />
  )),
};
