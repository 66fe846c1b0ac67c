import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import type { BaseModel } from '@data/records/base-model';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { CustomerOptions } from '@records/option-lists/customer-options';
import { loadingProps } from '@ui/selects/loading-props';
import { RecordMultiSelect } from '@ui/selects/record-multi-select';
import { RecordSelect } from '@ui/selects/record-select';
import { EditValue } from '@ui/settings/edit-value';
import type { SettingEditorProps, SettingViewProps } from '@ui/settings/setting-option';
import { observer } from 'mobx-react-lite';
import type { RowParts } from '../tables/setting-row';
import { EditorOnceLoaded, LoadedValue } from './loaded-value';
import { shownAs } from './shown-as';
import { useAll } from './use-loaded';

type Contractor = RecordOf<'contractor'>;
type CertificationType = RecordOf<'certification-type'>;

export const CONTRACTOR: RowParts = {
  customShowComponent: shownAs((contractor: Contractor) => contractor.name),

  customEditComponent: observer(function EditDefaultContractor(props: SettingEditorProps<Contractor>) {
    const contractors = useAll('contractor', ofSameBranch(props));

    return (
      <EditValue {...props}>
        {(field) => (
          <RecordSelect<Contractor>
            {...field}
            records={contractors.value ?? []}
            {...loadingProps(contractors)}
            labelOf="name"
            isClearable
          />
        )}
      </EditValue>
    );
  }),
};

export const CERTIFICATION_TYPES: RowParts = {
  customShowComponent: observer(function ShowCertificationTypes({ model }: SettingViewProps) {
    const required = useRequiredTypes(model);
    const types = model.isA('customer') ? model.requiredCertificationTypes : [];

    return (
      <LoadedValue from={required} blank="None">
        {types.map(({ name }) => name).join(', ')}
      </LoadedValue>
    );
  }),

  customEditComponent: observer(function EditCertificationTypes(
    props: SettingEditorProps<readonly CertificationType[]>,
  ) {
    const types = useAll('certification-type', ofSameBranch(props));
    const required = useRequiredTypes(props.model);

    return (
      <EditorOnceLoaded from={required} onCancel={props.onCancel}>
        <EditValue {...props}>
          {(field) => (
            <RecordMultiSelect<CertificationType>
              {...field}
              records={types.value ?? []}
              {...loadingProps(types)}
              labelOf="name"
            />
          )}
        </EditValue>
      </EditorOnceLoaded>
    );
  }),
};

/** A choice of the branch's customers. The server stores their ids as numbers. */
export const CUSTOMERS: RowParts = {
  customShowComponent: observer(function ShowCustomers({
    model,
    value,
  }: SettingViewProps<readonly number[]>) {
    const customers = useService(CustomerOptions).forBranch(value?.length ? model.id : undefined);
    const chosen = customers.value?.filter(({ id }) => value?.includes(Number(id)));

    return (
      <LoadedValue from={customers} blank="None">
        {chosen?.map(({ companyName }) => companyName).join(', ')}
      </LoadedValue>
    );
  }),

  customEditComponent: (props: SettingEditorProps<readonly number[]>) => (
    <EditValue {...props}>
      {(field) => (
        <CustomerPicker
          {...field}
          isMultiple
          value={field.value?.map(String)}
          onChange={(ids) => field.onChange(ids.map(Number))}
        />
      )}
    </EditValue>
  ),
};

export const RAW_SALES_CUSTOMER_ID: RowParts = {
  customShowComponent: observer(function ShowRawSalesCustomerId({ model }: SettingViewProps) {
    const links = useAll('raw-material-transaction-sales-customer', { filter: { customer: model.id } });

    return <LoadedValue from={links}>{links.value?.[0]?.rawSalesCustomerId}</LoadedValue>;
  }),
};

function useRequiredTypes(model: BaseModel): Loadable<readonly CertificationType[]> {
  return useComputedTask(model.id, function* () {
    return model.isA('customer') ? yield* model.load('requiredCertificationTypes') : [];
  });
}

function ofSameBranch({ model }: SettingViewProps) {
  return { filter: { broker: model.getValue('brokerId') }, sort: 'name' };
}
