import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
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
import { Checkbox } from '@ui/inputs/checkbox';
import { List } from '@ui/lists/list';
import { NearView } from '@ui/scrolling/near-view';
import { observable } from 'mobx';
import type { ObservableMap } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { createBatch } from './batch-actions';

type Invoice = RecordOf<'invoice'>;

interface Props {
  party: Party;
  batchableInvoices: readonly Invoice[];
  onBatchCreate: (batchId: string) => void;
}

/** Only the rows near the view are drawn, in groups of this many. */
const GROUP_SIZE = 20;
const ROW_HEIGHT = 65;

/** Lets the user tick invoices, and makes a batch of them. A tick draws its own row and the bar again, and nothing else. */
export function InvoiceBatchCreate(props: Props) {
  // A map, because its readers follow one key each. Those of a set follow the whole set.
  const [chosenIds] = useState(() => observable.map<string, true>());

  const rowsOf = (invoices: readonly Invoice[]) => (
    <List aria-label="Invoices" size="sm" isInset>
      {invoices.map((invoice) => (
        <BatchableRow key={invoice.id} invoice={invoice} party={props.party} chosenIds={chosenIds} />
      ))}
    </List>
  );

  return (
    <>
      <CreateBar {...props} chosenIds={chosenIds} />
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
  onBatchCreate,
  chosenIds,
}: Props & { chosenIds: ObservableMap<string, true> }) {
  const store = useService(Store);
  const chosen = batchableInvoices.filter(({ id }) => chosenIds.has(id));
  const areAllChosen = chosen.length === batchableInvoices.length;

  const create = useTask({ policy: 'drop', captureErrors: true }, function* (): Flow {
    const batch = yield* createBatch(store, party, chosen);
    chosenIds.clear();
    onBatchCreate(batch.id);
  });

  return (
    <div className="sticky top-title-bar z-10 grid grid-cols-1 gap-2 bg-canvas py-2">
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2 pl-gutter">
        <Checkbox
          label={`All ${batchableInvoices.length}`}
          value={areAllChosen}
          isIndeterminate={chosen.length > 0 && !areAllChosen}
          onChange={(isOn) =>
            chosenIds.replace(isOn ? batchableInvoices.map(({ id }): [string, true] => [id, true]) : [])
          }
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
  chosenIds,
}: {
  invoice: Invoice;
  party: Party;
  chosenIds: ObservableMap<string, true>;
}) {
  return (
    <InvoiceRow
      invoice={invoice}
      party={party.type}
      facts={invoice.meta.has_ticket_report ? ['Has a ticket report'] : []}
      leading={
        <Checkbox
          label={`Choose invoice #${invoice.id}`}
          isLabelHidden
          value={chosenIds.has(invoice.id)}
          onChange={(isOn) => (isOn ? chosenIds.set(invoice.id, true) : chosenIds.delete(invoice.id))}
        />
      }
    />
  );
});
