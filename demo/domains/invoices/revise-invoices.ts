import type { Row } from '@demo/database/row';
import { uniq } from '@lib/lists/uniq';

/**
 * Runs a change of time cards' prices, and marks the invoices whose totals have changed as revised. Returns them, because accounting
 * must get them again. Voided invoices stay voided.
 */
export function reviseInvoices(cards: readonly Row[], user: Row | undefined, change: () => void): Row[] {
  const totals = new Map(
    uniq(cards.flatMap((card) => card.many('invoices')))
      .filter((invoice) => invoice.text('status') !== 'voided')
      .map((invoice) => [invoice, invoice.number('total-amount')]),
  );
  change();

  const revised = [...totals]
    .filter(([invoice, total]) => invoice.number('total-amount') !== total)
    .map(([invoice]) => invoice);

  for (const invoice of revised) {
    invoice.set({ status: 'revised' });
    invoice.db.add('invoice-status-changes', {
      invoice,
      status: 'revised',
      'changed-at': invoice.db.calendar.now,
      'changed-by': user,
    });
    for (const key of ['broker-batching-status', 'customer-batching-status'])
      if (invoice.text(key) === 'processed') invoice.set({ [key]: 'revised' });
  }

  return revised;
}
