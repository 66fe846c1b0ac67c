import type { Row } from '@demo/database/row';

/** Whether a card is on an invoice. Voided invoices do not count, because the card will be billed again. */
export function isInvoiced(card: Row, type = 'invoices'): boolean {
  return card.many('invoices').some((invoice) => invoice.is(type) && invoice.text('status') !== 'voided');
}
