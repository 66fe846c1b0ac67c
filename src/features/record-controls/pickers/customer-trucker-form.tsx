import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { useQueryAll } from '@data/loading/use-query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';
import { RecordPicker } from './record-picker';

interface Props {
  customer: RecordOf<'customer'>;
  onDone: () => void;
}

/** Adds one of the branch's truckers to a customer. */
export const CustomerTruckerForm = observer(function CustomerTruckerForm({ customer, onDone }: Props) {
  const store = useService(Store);
  const truckers = useQueryAll('trucker', {
    filter: { broker: customer.brokerId },
    sort: 'is-managed,company-name',
    include: 'broker',
  });
  const linkedIds = new Set(
    customer.customerTruckers.filter((link) => !link.isNew).map((link) => link.truckerId),
  );

  const form = useForm({
    model: useFormValues({ truckerId: '' }),
    rules: () => ({ truckerId: validates.presence({ description: 'Trucker' }) }),
    isNew: true,
    submit: (values) =>
      saveValues(store.create('customer-trucker', { customer }), values, {
        include: 'trucker,customer.customer-truckers',
      }),
    afterSubmit: onDone,
  });

  return (
    <Form form={form} submitLabel="Add Trucker" onCancel={onDone}>
      <RecordPicker
        {...form.field('truckerId', { label: 'Trucker' })}
        model="trucker"
        from={truckers}
        labelOf="companyName"
        only={(trucker) => !linkedIds.has(trucker.id)}
      />
    </Form>
  );
});
