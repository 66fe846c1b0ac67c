import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { RateAgreementTemplatePicker } from '@features/organizations/customers/rate-agreement-template-picker';
import { EditValue } from '@ui/settings/edit-value';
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
    <EditValue {...props}>
      {(field) => <RateAgreementTemplatePicker {...field} label="Rate agreement" isLabelHidden={false} />}
    </EditValue>
  ),
};
