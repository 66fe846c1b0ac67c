import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { saveAction } from '@data/persistence/save-action';
import { Store } from '@data/store/store';
import { StatusChangeForm } from '@features/record-controls/status-changes/status-change-form';
import { statusAction } from '@lib/labels/status-labels';
import { formatCurrency } from '@lib/numbers/format-number';
import { getBatchInvoiceActionModelNameFromNewStatus } from '@records/invoice-batches/organization-invoices-batch-invoice-action';
import { Btn } from '@ui/buttons/btn';
import { followUp } from '@ui/forms/follow-up';
import { finish, type Step } from '@ui/forms/step';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { BatchEntry } from './records/batch-copies';

const labelOf = (status: string) =>
  statusAction(status, { modelName: 'organization-invoices-batch-invoice' });

interface Props {
  entry: BatchEntry | RecordOf<'organization-invoices-batch-invoice'>;
  reload: () => Step;
}

/** Moves one invoice of a batch to another import status. */
export const EntryStatusButtons = observer(function EntryStatusButtons({ entry, reload }: Props) {
  const store = useService(Store);
  const [newStatus, setNewStatus] = useState<BatchEntry['newImportStatusOptions'][number]>();
  const actionType = getBatchInvoiceActionModelNameFromNewStatus(newStatus);

  return (
    <>
      {entry.newImportStatusOptions.map((status) => (
        <Btn key={status} size="sm" onClick={() => setNewStatus(status)}>
          {labelOf(status)}
        </Btn>
      ))}
      {newStatus && actionType && (
        <StatusChangeForm
          action={labelOf(newStatus)}
          description={`Invoice #${entry.invoiceId ?? ''}, ${formatCurrency(entry.invoiceAmount)}`}
          onClose={() => setNewStatus(undefined)}
          submit={function* ({ comment }): Flow {
            yield* saveAction(store.create(actionType), () => spawn(entry, () => finish(reload())), {
              organizationInvoicesBatchInvoiceId: entry.id,
              comment,
            });
            yield* followUp(entry, reload);
          }}
        />
      )}
    </>
  );
});
