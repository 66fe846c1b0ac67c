import { useNavigate, useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import { Store } from '@data/store/store';
import { DateInput } from '@ui/dates/date-input';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { loadingProps } from '@ui/selects/loading-props';
import { RecordSelect } from '@ui/selects/record-select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';

export const ReferralForm = observer(function ReferralForm({
  referral,
}: {
  referral: RecordOf<'trucker-referral'>;
}) {
  const store = useService(Store);
  const broker = useParam('branch_id');
  const navigate = useNavigate();

  const truckers = useQueryAll('trucker', { filter: { broker }, sort: 'is-managed,company-name' });
  const users = useServerSearch((q) => store.query('user', { filter: { q } }), {
    minLength: 1,
    loadsAll: false,
    debounce: 500,
  });

  const form = useForm({
    model: referral,
    afterSubmit: () => navigate('~referrals.show', { params: { referral_id: referral.id } }),
  });

  return (
    <Form
      form={form}
      submitLabel="Save"
      onCancel={() => navigate(referral.id ? '~referrals.show' : '~referrals')}
    >
      <FormSection columns={2}>
        <RecordSelect
          {...form.field('trucker')}
          records={truckers.value ?? []}
          {...loadingProps(truckers)}
          labelOf="companyName"
          className="col-span-full"
        />
        <RecordSelect {...form.field('user', { label: 'Referred by' })} {...users} labelOf="name" />
        <DateInput {...form.field('referredOn', { label: 'Referred on' })} isClearable />
        <TextArea {...form.field('notes')} className="col-span-full" />
      </FormSection>

      <FormSection title="First shift bonuses" columns={2}>
        <NumberInput {...form.field('truckerFirstShiftBonusAmount', { label: 'Trucker bonus' })} prefix="$" />
        <NumberInput {...form.field('truckFirstShiftBonusAmount', { label: 'Truck bonus' })} prefix="$" />
      </FormSection>
    </Form>
  );
});
