import { useNavigate } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import { followUp } from '@ui/forms/follow-up';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

export const InsuranceForm = observer(function InsuranceForm({
  insurance,
}: {
  insurance: RecordOf<'trucker-insurance'>;
}) {
  const navigate = useNavigate();
  const form = useForm({
    model: insurance,
    *submit() {
      yield* insurance.save();
      // Reloads the insurance, because the server formats the phone number.
      yield* followUp(insurance, () => insurance.trucker?.reloadRelationship('truckerInsurance'));
    },
    afterSubmit: () => navigate('~insurance'),
  });

  return (
    <Form form={form} submitLabel="Save" onCancel={() => navigate('~insurance')}>
      <FormSection columns={2}>
        <TextInput {...form.field('companyName')} className="col-span-full" takesFocus={insurance.isNew} />
        <TextInput {...form.field('contactName')} />
        <TextInput {...form.field('phoneNumber')} type="tel" />
      </FormSection>
    </Form>
  );
});
