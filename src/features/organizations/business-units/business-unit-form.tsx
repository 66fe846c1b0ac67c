import { useNavigate, useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { BusinessUnit } from '@records/organizations/business-unit';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

/** Without a unit, it creates one in the branch in view. */
export const BusinessUnitForm = observer(function BusinessUnitForm({
  businessUnit,
}: {
  businessUnit?: BusinessUnit;
}) {
  const store = useService(Store);
  const brokerId = useParam('branch_id');
  const navigate = useNavigate();
  const transitionToIndexRoute = () => navigate('~business-units');

  const form = useForm({
    model: useFormValues({ companyName: businessUnit?.companyName, externalId: businessUnit?.externalId }),
    rules: () => ({ companyName: validates.presence() }),
    isNew: !businessUnit,
    submit: (values) => saveValues(businessUnit ?? store.create('business-unit', { brokerId }), values),
    afterSubmit: transitionToIndexRoute,
  });

  return (
    <Form form={form} onCancel={transitionToIndexRoute}>
      <FormSection>
        <TextInput {...form.field('companyName')} takesFocus={!businessUnit} />
        <TextInput
          {...form.field('externalId', { label: 'External ID' })}
          hint="Its id in your own systems."
        />
      </FormSection>
    </Form>
  );
});
