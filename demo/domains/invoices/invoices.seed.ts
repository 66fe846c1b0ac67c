import { seed } from '@demo/engine/seed';
import { branchListsSeed } from '../people/branch-lists.seed';
import { timeCardsSeed } from '../time-cards/time-cards.seed';
import { addInvoices } from './add-invoices';

const INVOICED_DAYS_AGO = 3;

/** The numbers below this are for the invoices of earlier weeks. */
const FIRST_INVOICE = 20_001;

/** The approved cards of the week's first days are invoiced. */
export const invoicesSeed = seed('invoices', [timeCardsSeed, branchListsSeed], ({ db, calendar }) => {
  const billed = db
    .where('time-cards', { status: 'approved' })
    .filter((card) => card.text('end-at') < calendar.at(-INVOICED_DAYS_AGO));

  let id = FIRST_INVOICE;
  addInvoices(
    db,
    billed,
    calendar.day(-INVOICED_DAYS_AGO),
    calendar.at(-INVOICED_DAYS_AGO, '09:00'),
    () => id++,
  );
});
