import type { Row, Rows } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { groupToMap } from '@lib/lists/group-by';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { finishFormatting } from '../exports/exports';
import { formattersSeed } from '../exports/formatters.seed';
import { membersOf } from '../people/members';
import { addInvoices } from './add-invoices';
import { addEntries, processBatch, setEntryStatus } from './batches';
import { invoicesSeed } from './invoices.seed';

const FORMATTER_TYPE = 'OrganizationInvoicesBatchFormatter';

function addBatch(organization: Row, invoices: readonly Row[], at: string, isProcessed: boolean): Row {
  const { db } = organization;
  const made = { 'created-at': at, 'updated-at': at, 'created-by': membersOf(organization)[0] };
  const batch = db.add('organization-invoices-batches', { organization, invoices, ...made });
  const [formatter] = db.where('organization-formatters', { organization, 'formatter-type': FORMATTER_TYPE });

  addEntries(batch);
  if (formatter)
    finishFormatting(
      db.add('organization-invoices-batch-files', {
        'organization-invoices-batch': batch,
        'organization-formatter': formatter,
        ...made,
      }),
    );

  if (isProcessed) {
    processBatch(batch.set({ status: 'processed', 'updated-at': at }));
    db.add('organization-invoices-batch-status-changes', {
      'organization-invoices-batch': batch,
      status: 'processed',
      'changed-at': at,
      'changed-by': made['created-by'],
    });
  }

  return batch;
}

function addPayment(invoices: readonly Row[], day: string, share = 1): void {
  const lineItems = invoices.map((invoice) => ({
    type: 'trucker-invoices',
    'quickbooks-id': invoice.text('quickbooks-id'),
    amount: roundTo(share * invoice.number('total-amount'), 2),
  }));

  invoices[0]?.db.add('trucker-invoice-payments', {
    trucker: invoices[0].one('seller'),
    'payment-date': day,
    'payment-amount': roundTo(sumBy(lineItems, 'amount'), 2),
    'line-items': lineItems,
  });
}

/** Adds an invoice run, an open batch for the first branch and its first customer each, and a part payment to the first trucker. */
export const accountingSeed = seed('accounting', [invoicesSeed, formattersSeed], ({ db, calendar }) => {
  const [branch, customer] = [db.get('brokers', 1), db.get('customers', 1)];
  const [sample] = db.where('organization-formatters', { 'formatter-type': FORMATTER_TYPE });
  const fromTruckers = db.where('trucker-invoices', { buyer: branch });
  const ofCustomer = fromTruckers.filter((invoice) => String(invoice.get('customer-ids')) === customer.id);

  for (const [description, isLibrary] of [
    ['Payables Import CSV', false],
    ['General Ledger CSV', true],
  ])
    db.add('organization-formatters', {
      organization: customer,
      description,
      'is-library': isLibrary,
      'formatter-type': FORMATTER_TYPE,
      'formatter-function': sample?.text('formatter-function'),
      status: 'active',
    });
  db.add('invoice-generations', {
    organization: branch,
    status: 'successful',
    note: 'Weekly run',
    'created-at': calendar.at(-3, '09:00'),
    'completed-at': calendar.at(-3, '09:01'),
    'created-by': membersOf(branch)[0],
    'generation-results': { invoice_ids: db.all('invoices').map(({ id }) => Number(id)) },
  });
  db.where('broker-invoices', { buyer: customer })[0]?.set({ notes: 'PO 450118' });

  const open = addBatch(branch, fromTruckers.slice(-3), calendar.at(-2, '10:00'), false);
  // The accounting package has refused this invoice, and is being sent it again.
  open.one('organization-invoices-batch-invoices')?.set({ status: 'failing', 'batch-status': 'failing' });
  addBatch(
    customer,
    (ofCustomer.length > 0 ? ofCustomer : fromTruckers).slice(0, 1),
    calendar.at(-2, '11:00'),
    false,
  );
  addPayment(
    db.where('trucker-invoices', { seller: db.get('truckers', 1) }).slice(0, 1),
    calendar.day(-1),
    0.5,
  );
});

/**
 * Invoices the cards of past weeks. All but the last month are batched, processed and paid. The numbers end where those of the
 * present invoices begin, so the newest day comes first.
 */
export function addInvoiceHistory(db: Rows, cards: readonly Row[]): void {
  const { calendar } = db;
  let id = Number(db.all('invoices')[0]?.id);
  const invoices = [...groupToMap(cards, (card) => calendar.day(3, card.text('start-at').slice(0, 10)))]
    .toSorted(([one], [other]) => other.localeCompare(one))
    .flatMap(([day, ofDay]) => addInvoices(db, ofDay, day, `${day}T15:00:00.000Z`, () => --id))
    .toReversed();
  const settled = invoices.filter((invoice) => invoice.text('invoice-date') < calendar.day(-30));

  for (const ofMonth of groupToMap(settled, (invoice) => invoice.text('invoice-date').slice(0, 7)).values()) {
    const day = calendar.day(2, ofMonth.at(-1)?.text('invoice-date'));

    for (const side of ['buyer', 'seller']) {
      for (const [organization, own] of groupToMap(ofMonth, (invoice) => invoice.one(side))) {
        if (organization?.is('truckers')) addPayment(own, calendar.day(20, day));
        else if (organization) addBatch(organization, own, `${day}T16:00:00.000Z`, true);
      }
    }
  }

  for (const [index, invoice] of settled.slice(-8).entries()) {
    if (index < 4)
      invoice.set({
        status: 'revised',
        'broker-batching-status': 'revised',
        'customer-batching-status': 'revised',
      });
    else
      for (const entry of db.where('organization-invoices-batch-invoices', { invoice }))
        setEntryStatus(entry, 'failed');
  }
}
