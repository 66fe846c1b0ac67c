import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { partyOf } from '@features/invoicing/lists/invoicing-party';
import { StatusChangeForm } from '@features/record-controls/status-changes/status-change-form';
import { sortByDescending } from '@lib/lists/sort-by';
import { formatCurrency } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { RecordPage } from '@ui/page/record-page';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { StatusChangeDisplay } from '@ui/status/status-change-display';
import { Facts } from '@ui/text/facts';
import { useState } from 'react';
import { markProcessed } from '../batch-actions';
import { BatchEntries, totalOfEntries } from '../batch-entries';
import { BatchFiles } from '../batch-files';
import { BatchInvoicesRoute } from './batch-invoices.route';
import { BatchRoute } from './batch.route';

const COUNTED = [
  'invoices',
  'invoices.seller',
  'invoices.buyer',
  'invoices.time-cards',
  'invoices.time-cards.service-type-unit-of-measure-quantities',
];

export const BatchView = routeView(BatchInvoicesRoute, ({ route, modelTask: entries }) => {
  const store = useService(Store);
  const formatWhen = useFormatWhen();
  const load = route.enclosing(BatchRoute).modelTask;
  const [isMarking, setMarking] = useState(false);

  // Loads beside the rows, because a batch may have thousands of time cards.
  const counted = useComputedTask(route.param('invoice_batch_id'), (id) =>
    store.find('organization-invoices-batch', id, { reload: true, include: COUNTED }),
  );
  // The total leaves out skipped invoices, so the counts beside it do, too.
  const idsInTotal = new Set(
    entries.value?.filter(({ quantified }) => quantified).map(({ invoiceId }) => invoiceId),
  );
  const invoices = counted.value?.invoices.filter(({ id }) => idsInTotal.has(id));

  return (
    <RecordPage
      from={load}
      title="Invoice Batch"
      icon="file-spreadsheet"
      header={(batch) => ({
        title: `Invoice Batch #${batch.id}`,
        subtitle: <Facts of={[formatWhen(batch.createdAt), batch.createdBy?.name]} />,
        status: <StatusBadge status={batch.status} />,
        actions: batch.status !== 'processed' && (
          <Btn variant="primary" onClick={() => setMarking(true)}>
            Mark Processed
          </Btn>
        ),
      })}
    >
      {(batch) => (
        <>
          <LoadedItems from={entries} empty={{ icon: 'invoice', title: 'This batch holds no invoices' }}>
            {(rows) => (
              <div className="grid grid-cols-1 gap-4">
                <Card>
                  <CardCells>
                    <CardCell label="Total">{formatCurrency(totalOfEntries(rows))}</CardCell>
                    <CardCell label="Invoices" isLoading={counted.isLoading}>
                      {invoices?.length}
                    </CardCell>
                    <CardCell label="Time cards" isLoading={counted.isLoading}>
                      {invoices?.flatMap(({ timeCards }) => timeCards).length}
                    </CardCell>
                  </CardCells>
                  <FailedPart from={counted} className="m-gutter" />
                </Card>
                <BatchEntries entries={rows} party={partyOf(route).type} />
              </div>
            )}
          </LoadedItems>

          <BatchFiles
            batch={batch}
            party={partyOf(route)}
            entries={entries.value ?? []}
            reloadEntries={entries.reload}
          />

          {batch.organizationInvoicesBatchStatusChanges.length > 0 && (
            <Card title="History">
              {sortByDescending(batch.organizationInvoicesBatchStatusChanges, 'changedAt').map((change) => (
                <CardBody key={change.id}>
                  <StatusChangeDisplay statusChange={change} />
                </CardBody>
              ))}
            </Card>
          )}

          {isMarking && (
            <StatusChangeForm
              action="Mark Processed"
              description={`Invoice Batch #${batch.id}`}
              warning={joinPresent(
                [
                  'Its invoices will no longer be offered for batching.',
                  route.numbersOf('voided') &&
                    `Voided: ${route.numbersOf('voided')}. Have those skipped first that the accounting has never had, or they will be paid.`,
                  route.numbersOf('repriced') &&
                    `Priced again: ${route.numbersOf('repriced')}. Make a file with the present amounts first, or the accounting keeps the former ones.`,
                ],
                ' ',
              )}
              onClose={() => setMarking(false)}
              submit={function* ({ comment }): Flow {
                try {
                  yield* route.expectAsShown();
                  yield* markProcessed(store, batch, comment);
                } finally {
                  // Reloads after a refusal too, because a colleague may have changed the batch first.
                  load.reload();
                  entries.reload();
                }
              }}
            />
          )}
        </>
      )}
    </RecordPage>
  );
});
