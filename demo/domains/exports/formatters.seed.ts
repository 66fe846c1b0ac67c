import { seed } from '@demo/engine/seed';
import { membersOf } from '../people/members';
import { ticketsSeed } from '../tickets/tickets.seed';
import { finishFormatting } from './exports';

const CSV = `function format(line_items) {
  const rows = line_items.map((item) => Object.values(item).join(','));
  return { code: 200, data: { file_body: rows.join('\\n') } };
}`;

const FAILING = `function format(line_items) {
  throw new Error('No cost code for this job');
}`;

const LIBRARY = `function toCents(dollars) {
  return Math.round(dollars * 100);
}`;

const FORMATTERS = [
  ['OrganizationInvoicesBatchFormatter', 'Accounts Payable CSV', {}],
  ['OrganizationInvoicesBatchFormatter', 'Old Ledger Layout', { status: 'inactive' }],
  [
    'OrganizationInvoicesBatchFormatter',
    'Money Helpers',
    { 'is-library': true, 'formatter-function': LIBRARY },
  ],
  ['TimeSheetsExportFormatter', 'Payroll CSV', {}],
  ['ProjectActualsExportFormatter', 'Job Cost CSV', {}],
  ['MaterialTransactionsExportFormatter', 'Scale House CSV', {}],
  ['MaterialTransactionsExportFormatter', 'Cost-Coded Tickets', { 'formatter-function': FAILING }],
] as const;

/** The first branch's formatters, and one run of each of those for tickets. */
export const formattersSeed = seed('formatters', [ticketsSeed], ({ db, calendar }) => {
  const organization = db.get('brokers', 1);
  const tickets = db.all('material-transactions').slice(0, 12);

  for (const [index, [type, description, values]] of FORMATTERS.entries()) {
    const formatter = db.add('organization-formatters', {
      organization,
      description,
      'formatter-type': type,
      'formatter-function': CSV,
      status: 'active',
      'is-library': false,
      'updated-at': calendar.at(-20 - index, '10:15'),
      ...values,
    });
    if (type !== 'MaterialTransactionsExportFormatter') continue;

    finishFormatting(
      db.add('material-transactions-exports', {
        organization,
        broker: organization,
        'organization-formatter': formatter,
        'material-transactions': tickets,
        'created-by': membersOf(organization)[0],
        'created-at': calendar.minutesAfter(-20 * index),
      }),
    );
  }
});
