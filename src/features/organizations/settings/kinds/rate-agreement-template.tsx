import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { RateAgreementTemplatePicker } from '@features/organizations/customers/rate-agreement-template-picker';
import { EditValue } from '@ui/settings/edit-value';
import type { SettingEditorProps, SettingViewProps } from '@ui/settings/setting-option';
import { observer } from 'mobx-react-lite';
import type { RowParts } from '../tables/setting-row';
import { EditorOnceLoaded, LoadedValue } from './loaded-value';

type RateAgreement = RecordOf<'rate-agreement'>;

/** The rate agreement that each new customer of a branch gets a copy of. */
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

  customEditComponent: observer(function EditTemplate(props: SettingEditorProps<RateAgreement>) {
    const { model, onCancel } = props;

    const template = useComputedTask(model.id, function* () {
      return model.isA('broker') ? yield* model.load('defaultCustomerRateAgreementTemplate') : null;
    });

    return (
      <EditorOnceLoaded from={template} onCancel={onCancel}>
        <EditValue {...props}>
          {(field) => <RateAgreementTemplatePicker {...field} label="Rate agreement" isLabelHidden={false} />}
        </EditValue>
      </EditorOnceLoaded>
    );
  }),
};
