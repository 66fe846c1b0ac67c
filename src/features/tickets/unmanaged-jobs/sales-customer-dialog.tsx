import type { RecordOf } from '@core/store/record-types';
import { all } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { countOf } from '@lib/text/pluralize';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';

interface Props {
  tickets: readonly RecordOf<'material-transaction'>[];
  branchId: string;
  onClose: () => void;
}

/** Names the buyer of several tickets at once. */
export const SalesCustomerDialog = observer(function SalesCustomerDialog(props: Props) {
  const { tickets, branchId, onClose } = props;
  const form = useForm({
    model: useFormValues({ salesCustomerId: null as string | null }),
    rules: () => ({ salesCustomerId: validates.presence() }),
    submit: (values) => all(tickets.map((ticket) => saveValues(ticket, values, { force: true }))),
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Set Sales Customer"
      description={`For ${countOf(tickets.length, 'ticket')}`}
      onClose={onClose}
    >
      <CustomerPicker {...form.field('salesCustomerId', { label: 'Customer' })} branchId={branchId} />
    </FormDialog>
  );
});
