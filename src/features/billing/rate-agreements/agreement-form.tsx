import { useNavigate } from '@core/router/use-route';
import { RATE_AGREEMENT_STATUSES, type RateAgreement } from '@records/rates/rate-agreement';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { TextInput } from '@ui/inputs/text-input';
import { keyOptions } from '@ui/selects/option';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { describeSides } from './parties';

export const AgreementForm = observer(function AgreementForm({ agreement }: { agreement: RateAgreement }) {
  const navigate = useNavigate();
  const show = () => navigate('~rate-agreements.show', { params: { rate_agreement_id: agreement.id } });
  const [isNew] = useState(agreement.isNew);

  const form = useForm({
    model: agreement,
    // The agreement's own rules also check the customer and the branch, which this form cannot correct.
    shouldValidateModel: false,
    afterSubmit: show,
  });

  return (
    <Form
      form={form}
      submitLabel={form.isCreating ? 'Create' : 'Save'}
      onCancel={isNew ? () => navigate('~rate-agreements') : show}
      deletion={
        !isNew &&
        agreement.canEditRates &&
        agreement.canDelete && (
          <BtnLinkTo to="~rate-agreements.show.edit.destroy" variant="ghost" icon="trash-alt">
            Delete
          </BtnLinkTo>
        )
      }
    >
      <FormSection description={describeSides(agreement)} title="Agreement">
        <TextInput {...form.field('name')} takesFocus={isNew} />
        {(isNew || agreement.canEditRates) && (
          <SegmentedInput {...form.field('status')} options={keyOptions(RATE_AGREEMENT_STATUSES)} />
        )}
      </FormSection>
    </Form>
  );
});
