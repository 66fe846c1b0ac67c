import type { Row } from '@demo/database/row';
import { resource, type Rules } from '@demo/engine/resource';
import { entriesInFile } from '../invoices/batches';
import { tonsOfTickets } from '../tickets/tickets';

const FORMATTING_TIME = 6000;

type Line = Record<string, string | number | undefined>;

const ticketLine = (ticket: Row): Line => ({
  Ticket: ticket.text('ticket-number'),
  Time: ticket.text('transaction-at'),
  Job: ticket.one('job-production-plan')?.text('job-number'),
  Material: ticket.one('material-type')?.text('name'),
  Tons: tonsOfTickets([ticket]),
});

const planLine = (plan: Row): Line => ({
  Job: plan.text('job-number'),
  Date: plan.text('start-on'),
  Tons: plan.number('tons'),
});

const invoiceLine = (entry: Row): Line => ({
  Invoice: entry.one('invoice')?.id,
  Date: entry.one('invoice')?.text('invoice-date'),
  Seller: entry.one('invoice.seller')?.reference,
  Buyer: entry.one('invoice.buyer')?.reference,
  Amount: entry.number('invoice-amount'),
});

const plainLine = (row: Row): Line => ({ Id: row.id, Status: row.text('status') });

/** The lines of each kind of file. */
const LINES: Record<string, (file: Row) => Line[]> = {
  'material-transactions-exports': (file) => file.many('material-transactions').map(ticketLine),
  'project-actuals-exports': (file) => file.many('job-production-plans').map(planLine),
  'time-sheets-exports': (file) => file.many('time-sheets').map(plainLine),
  'organization-invoices-batch-files': (file) => entriesInFile(file).map(invoiceLine),
};

/** Ends a formatter's run without running its script. A script that has a `throw` fails, any other writes a CSV. */
export function finishFormatting(file: Row): void {
  if (/\bthrow\b/.test(file.one('organization-formatter')?.text('formatter-function') ?? '')) {
    file.set({
      status: 'not_processed',
      'formatter-errors-details': { message: 'Error: No cost code for this job' },
    });
    return;
  }

  const lines = LINES[file.type]?.(file) ?? [];
  const rows = [Object.keys(lines[0] ?? {}), ...lines.map((line) => Object.values(line))];
  const field = (value: string | number = '') => `"${String(value).replaceAll('"', '""')}"`;

  file.set({
    status: 'processed',
    body: rows.map((row) => `${row.map((value) => field(value)).join(',')}\r\n`).join(''),
    'file-name': `${file.type.replace(/s$/, '')}-${file.id}.csv`,
    'mime-type': 'text/csv',
  });
}

const FORMATTING: Rules = {
  required: ['organization-formatter'],
  onCreate(file, { later }) {
    const organization = file.one('organization-formatter.organization');

    file.set({ status: 'processing' });
    if (file.has('organization')) file.set({ organization, broker: organization });
    later(FORMATTING_TIME, () => finishFormatting(file));
  },
};

export const formattedFiles = Object.keys(LINES).map((type) => resource(type, FORMATTING));

export const ticketsToExport = resource('material-transactions', {
  filters: { broker: 'material-supplier.broker' },
});

export const formatters = resource('organization-formatters', {
  required: ['description', 'formatter-function', 'formatter-type', 'organization'],
});

export const sentProjectActuals = resource('organization-project-actuals-exports', {
  required: ['project-actuals-export'],
  onCreate(sending) {
    const plans = sending.many('project-actuals-export.job-production-plans');
    const unnumbered = plans.filter((plan) => !plan.text('job-number'));

    sending.set({
      'export-errors': unnumbered.map((plan) => [plan.id, plan.text('job-name'), 'has no job number']),
      'export-results': plans.map((plan) => [plan.text('job-number'), plan.text('start-on')]),
    });
  },
});
