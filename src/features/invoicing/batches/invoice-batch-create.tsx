import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import type { Seen } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { InvoiceRow } from '@features/invoicing/lists/invoice-row';
import type { Party } from '@features/invoicing/lists/invoicing-party';
import { chunk } from '@lib/lists/chunk';
import { formatCurrency } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { NearView } from '@ui/scrolling/near-view';
import type { RowSelection } from '@ui/selection/row-selection';
import { SelectAllBox } from '@ui/selection/select-all-box';
import { SelectBox } from '@ui/selection/select-box';
import { useRowSelection } from '@ui/selection/use-row-selection';
import { observer } from 'mobx-react-lite';
import { createBatch } from './batch-actions';

type Invoice = RecordOf<'invoice'>;

interface Props {
  party: Party;
  batchableInvoices: readonly Invoice[];
  /** Reads the chosen invoices again, and leaves out those that may no longer be batched. */
  stillBatchable: (chosen: readonly Seen<Invoice>[]) => Flow<readonly Invoice[]>;
  onBatchCreate: (batchId: string) => void;
}

/** Only the rows near the view are drawn, in groups of this many. */
const GROUP_SIZE = 20;
const ROW_HEIGHT = 65;

/** Lets the user tick invoices, and creates a batch of them. A tick redraws only its own row and the bar. */
export function InvoiceBatchCreate(props: Props) {
  const selection = useRowSelection<Invoice>();

  const rowsOf = (invoices: readonly Invoice[]) => (
    <List aria-label="Invoices" size="sm" isInset>
      {invoices.map((invoice) => (
        <BatchableRow key={invoice.id} invoice={invoice} party={props.party} selection={selection} />
      ))}
    </List>
  );

  return (
    <>
      <CreateBar {...props} selection={selection} />
      <Card>
        {chunk(props.batchableInvoices, GROUP_SIZE).map((group, index) => (
          <NearView
            key={group[0]?.id}
            height={group.length * ROW_HEIGHT}
            isKept={index === 0}
            placeholder={group.map(({ id }) => `Invoice #${id}`).join(', ')}
          >
            {rowsOf(group)}
          </NearView>
        ))}
      </Card>
    </>
  );
}

const CreateBar = observer(function CreateBar({
  party,
  batchableInvoices,
  stillBatchable,
  onBatchCreate,
  selection,
}: Props & { selection: RowSelection<Invoice> }) {
  const store = useService(Store);
  const chosen = selection.among(batchableInvoices);

  const create = useTask({ policy: 'drop', captureErrors: true }, function* (): Flow {
    const batch = yield* toTheEnd(store, function* () {
      const invoices = yield* stillBatchable(chosen);
      return invoices.length > 0 && (yield* createBatch(store, party, invoices));
    });
    if (!batch) return;

    selection.clear();
    onBatchCreate(batch.id);
  });

  return (
    <div className="sticky top-title-bar z-10 grid grid-cols-1 gap-2 bg-canvas py-2">
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2 pl-gutter">
        <SelectAllBox
          selection={selection}
          items={batchableInvoices}
          label={`All ${batchableInvoices.length}`}
        />
        <output className="ml-auto text-ink-muted tabular-nums">
          {countOf(chosen.length, 'invoice')}, {formatCurrency(sumBy(chosen, 'totalAmount'))}
        </output>
        <Btn
          variant="primary"
          isDisabled={chosen.length === 0}
          isPending={create.isRunning}
          onClick={() => create.start()}
        >
          Create Batch
        </Btn>
      </div>
      <ServerErrors errors={create.serverErrors} />
    </div>
  );
});

const BatchableRow = observer(function BatchableRow({
  invoice,
  party,
  selection,
}: {
  invoice: Invoice;
  party: Party;
  selection: RowSelection<Invoice>;
}) {
  return (
    <InvoiceRow
      invoice={invoice}
      party={party.type}
      facts={invoice.meta.has_ticket_report ? ['Has a ticket report'] : []}
      leading={<SelectBox selection={selection} item={invoice} name={`invoice #${invoice.id}`} />}
    />
  );
});
