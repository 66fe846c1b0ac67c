import { isOutage, ServerError } from '@core/errors/server-error';
import { useNavigate } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { Fetch } from '@data/persistence/fetch';
import { resourcePath } from '@data/server/server';
import { followUp } from '@ui/forms/follow-up';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';

export const InsuranceForm = observer(function InsuranceForm({
  insurance,
}: {
  insurance: RecordOf<'trucker-insurance'>;
}) {
  const navigate = useNavigate();
  // True if an earlier save got no response. An insurance on the server is then this user's own, not a colleague's.
  const isPerhapsSaved = useRef(false);

  const form = useForm({
    model: insurance,
    *submit() {
      if (insurance.isNew && !isPerhapsSaved.current) yield* checkNoneAdded(insurance);
      try {
        yield* insurance.save();
      } catch (failure) {
        isPerhapsSaved.current = isOutage(failure);
        throw failure;
      }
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

/** Fails if a colleague has added an insurance. A trucker has only one, so saving another would replace theirs. */
function* checkNoneAdded(insurance: RecordOf<'trucker-insurance'>): Flow {
  const path = resourcePath('truckers', insurance.truckerId ?? '', 'trucker-insurance');
  const { data } = yield* insurance.use(Fetch).get(path);
  if (!data) return;

  if (insurance.trucker) yield* settled(insurance.trucker.reloadRelationship('truckerInsurance'));
  const detail = 'Somebody else has added the insurance meanwhile. Cancel to see theirs.';
  throw new ServerError([{ status: '409', detail }]);
}
