import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { QueryAll } from '@data/loading/query-all';
import { BulkRun } from '@data/persistence/bulk-run';
import { asShown, recheck, type Seen } from '@data/persistence/recheck';
import { saveValues } from '@data/persistence/save-values';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { countOf } from '@lib/text/pluralize';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';

interface Props {
  tickets: readonly Seen<RecordOf<'material-transaction'>>[];
  branchId: string;
  onClose: () => void;
}

/** Names the buyer of several tickets at once. */
export const SalesCustomerDialog = observer(function SalesCustomerDialog(props: Props) {
  const { tickets, branchId, onClose } = props;
  const queryAll = useService(QueryAll);
  const [shown] = useState(() => asShown(tickets, ({ salesCustomerId }) => salesCustomerId));
  // A ticket that an earlier try has saved was changed by this user, and not by a colleague.
  const triedIds = useRef<(string | null)[]>([]);

  const form = useForm({
    model: useFormValues({ salesCustomerId: null as string | null }),
    rules: () => ({ salesCustomerId: validates.presence() }),
    *submit(values): Flow {
      const unchanged = yield* recheck(queryAll, shown, {
        noun: 'ticket',
        load: (ids) => queryAll.byIds('material-transaction', ids, { include: 'sales-customer' }),
        whyNot: ({ salesCustomerId: id }, before) =>
          id !== before && !triedIds.current.includes(id) && "another customer's",
      });
      triedIds.current.push(values.salesCustomerId);

      const run = new BulkRun<RecordOf<'material-transaction'>>(queryAll);
      yield* run.change(unchanged, (ticket) => saveValues(ticket, values));
      run.throwRefusals(({ ticketNumber }) => `Ticket ${ticketNumber ?? 'without a number'}`);
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      submitLabel="Save"
      title="Set Sales Customer"
      description={`For ${countOf(tickets.length, 'ticket')}`}
      onClose={onClose}
    >
      <CustomerPicker {...form.field('salesCustomerId', { label: 'Customer' })} branchId={branchId} />
    </FormDialog>
  );
});
