import { useNavigate } from '@core/router/use-route';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { saveInSteps } from '@data/persistence/save-in-steps';
import { Store } from '@data/store/store';
import { ServiceTypeUnitOfMeasurePicker } from '@features/record-controls/pickers/classification-pickers';
import type { Rate } from '@records/rates/rate';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { observer } from 'mobx-react-lite';
import { NarrowingFields } from './narrowing';
import { ImportanceField, PriceFields } from './rate-fields';
import { partsOf, saveRate } from './rate-records';

export const RateForm = observer(function RateForm({ rate }: { rate: Rate }) {
  const navigate = useNavigate();
  const toAgreement = () => navigate('~rate-agreements.show');

  const form = useForm({
    model: rate,
    rules: () => ({ shiftScope: validates.belongsTo() }),
    relationLabels: { shiftScope: 'Criteria' },
    submit: () =>
      saveInSteps(rate.use(Store), partsOf(rate), function* (): Flow {
        yield* saveRate(rate);
        if (rate.rated) yield* rate.rated.save();
      }),
    afterSubmit: toAgreement,
  });

  return (
    <Form
      form={form}
      submitLabel="Save"
      onCancel={toAgreement}
      deletion={
        !rate.isNew && (
          <BtnLinkTo to="~rate-agreements.show.rates.show.edit.destroy" variant="ghost" icon="trash-alt">
            Delete
          </BtnLinkTo>
        )
      }
    >
      <FormSection
        title="Price"
        description={
          !rate.isNew && 'Invoiced work keeps its former price until an administrator re-rates its tender.'
        }
        columns={2}
      >
        <ServiceTypeUnitOfMeasurePicker {...form.field('serviceTypeUnitOfMeasureId', { label: 'Unit' })} />
        <ImportanceField form={form} rate={rate} />
        <PriceFields form={form} rate={rate} />
      </FormSection>
      <FormSection title="Applies To" description="Without criteria, it applies to every shift." columns={2}>
        <NarrowingFields form={form} of={rate} />
      </FormSection>
    </Form>
  );
});
