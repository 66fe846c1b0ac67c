import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import type { Maybe } from '@lib/values/presence';
import type { ClearableProps } from '@ui/inputs/input-props';
import { RecordSelect } from '@ui/selects/record-select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { SettingForm } from '@ui/settings/setting-form';
import type { SettingEditorProps, SettingViewProps } from '@ui/settings/setting-option';
import { observer } from 'mobx-react-lite';
import type { RowParts } from '../tables/setting-row';
import { LoadedValue } from './loaded-value';

type RateAgreement = RecordOf<'rate-agreement'>;

/** The agreement that a branch copies for each new customer. */
export const RATE_AGREEMENT_TEMPLATE: RowParts = {
  customShowComponent: observer(function ShowTemplate({ model }: SettingViewProps) {
    const store = useService(Store);

    const branch = useComputedTask(model.id, function* (id) {
      const include =
        'default-customer-rate-agreement-template,default-customer-rate-agreement-template.buyer';
      return yield* store.find('broker', id, { reload: true, include });
    });
    const template = branch.value?.defaultCustomerRateAgreementTemplate;

    return (
      <LoadedValue from={branch} blank="Not Set">
        {template && `${template.name ?? 'Unnamed'} (${template.buyer?.companyName ?? 'no customer'})`}
      </LoadedValue>
    );
  }),

  customEditComponent: (props: SettingEditorProps<RateAgreement>) => (
    <SettingForm
      editor={props}
      initial={{ customerId: props.value?.buyerId ?? null, agreement: props.value ?? null }}
      toValues={({ agreement }) => ({ [props.attribute]: agreement })}
    >
      {(form) => (
        <>
          <CustomerPicker {...form.field('customerId', { label: 'Customer' })} />
          <AgreementSelect
            key={form.model.customerId}
            {...form.field('agreement', { label: 'Rate agreement' })}
            customerId={form.model.customerId}
            isClearable
          />
        </>
      )}
    </SettingForm>
  ),
};

const AgreementSelect = observer(function AgreementSelect(
  props: ClearableProps<RateAgreement> & { customerId: Maybe<string> },
) {
  const { customerId } = props;
  const queryAll = useService(QueryAll);

  const agreements = useServerSearch(
    function* (q) {
      if (!customerId) return [];

      const filter = { status: 'active', buyer: `Customer|${customerId}`, q: q || undefined };
      return yield* queryAll.perform('rate-agreement', { filter });
    },
    { minLength: 2 },
  );

  return (
    <RecordSelect<RateAgreement>
      {...props}
      {...agreements}
      labelOf="name"
      emptyText={customerId ? agreements.emptyText : 'Choose a customer first'}
    />
  );
});
