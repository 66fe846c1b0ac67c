import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { sumBy } from '@lib/numbers/statistics';
import { tonsOfTickets } from './tickets';
import { ticketsSeed } from './tickets.seed';

const HEADERS = ['ticket_number', 'material_site_id', 'time', 'truck', 'tons'];
const TICKETS_IN_REPORT = 12;

const cellsOf = (ticket: Row) => {
  const site = ticket.one('material-site');
  return [
    ticket.text('ticket-number'),
    site?.id ?? null,
    ticket.text('transaction-at'),
    `T${ticket.one('tender-job-schedule-shift.seller-operations-contact')?.id ?? ''}`,
    tonsOfTickets([ticket]).toFixed(2),
  ];
};

/** How the plants' own tickets arrive: by import, and as report files. */
export const ticketImportsSeed = seed('ticket-imports', [ticketsSeed], ({ db, calendar, scale }) => {
  for (const [index, source] of db.all('material-sites').slice(0, 6).entries())
    db.add('raw-material-transaction-import-results', {
      source,
      broker: 1,
      'has-errors': index === 2,
      'ended-at': calendar.minutesAfter(-17 * (index + 1)),
    });
  if (scale === 'large') return;

  const trucker = db.get('truckers', 1);
  const type = db.add('ticket-report-types', {
    name: 'Quarry Day Sheet',
    broker: 1,
    'truckers-config': [
      {
        id: Number(trucker.id),
        company_name: trucker.text('company-name'),
        vehicles_patterns: [
          {
            name: 'Fleet',
            pattern: '^T-?0*(\\d+)$',
            normalization: 'T$1',
            examples: ['T-04', 'T17'],
            formatted_examples: ['T4', 'T17'],
          },
        ],
      },
    ],
  });
  db.add('ticket-report-types', { name: 'Asphalt Plant Log', broker: 1, 'truckers-config': [] });

  const tickets = db
    .all('material-transactions')
    .filter((ticket) => ticket.text('status') === 'accepted' && ticket.one('tender-job-schedule-shift'))
    .slice(0, TICKETS_IN_REPORT);
  const report = db.add('ticket-reports', {
    'ticket-report-type': type,
    'file-name': 'quarry-day-sheet.pdf',
    'created-at': calendar.minutesAfter(-20),
    'time-card-ids': [
      ...new Set(tickets.flatMap((ticket) => ticket.many('tender-job-schedule-shift.time-cards'))),
    ].map(({ id }) => Number(id)),
    'transform-result': { headers: HEADERS, rows: tickets.map(cellsOf) },
  });
  db.add('ticket-report-dispatches', {
    'ticket-report': report,
    'is-fulfilled': true,
    'fulfillment-approved-time-card-tons': sumBy(tickets, (ticket) => tonsOfTickets([ticket])),
    'created-at': calendar.minutesAfter(-5),
  });
  db.add('ticket-reports', {
    'ticket-report-type': type,
    'file-name': 'scan-0042.pdf',
    'created-at': calendar.at(0, '06:10'),
    'transform-error': 'Page 2 has no table.',
  });
});
