import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { IncludeTree } from '@data/records/includes';
import { Store } from '@data/store/store';
import type { Ticket } from '@features/tickets/statuses/ticket-status';
import { sortByDate } from '@lib/dates/compare-dates';
import { dayOf } from '@lib/dates/day';
import { isValidDate } from '@lib/dates/instant';
import { countedLoads } from '@lib/hauling/tickets';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';

const INCLUDES: IncludeTree = [
  { 'material-site': ['material-supplier'] },
  {
    trip: [
      'origin',
      'destination',
      {
        'tender-job-schedule-shift': [
          'accepted-trucker',
          {
            'time-cards': [
              {
                'service-type-unit-of-measure-quantities': [
                  { 'service-type-unit-of-measure': ['unit-of-measure'] },
                ],
              },
            ],
          },
        ],
      },
    ],
  },
  'material-type',
  { 'material-unit-of-measure-quantities': ['unit-of-measure'] },
];

type Dispatch = RecordOf<'ticket-report-dispatch'>;

/** Loads the tickets that a report names by number, site and time. It sends one query for each site and day. */
function* fetchDispatchTickets(dispatch: Dispatch): Flow<Ticket[]> {
  const store = dispatch.use(Store);
  const { headers = [], rows = [] } = (yield* dispatch.load('ticketReport'))?.transformResult ?? {};
  const reportedTickets = [];

  for (const row of rows) {
    const cell = (header: string) => String(row[headers.indexOf(header)] ?? '');
    const [number, siteId, time] = [cell('ticket_number'), cell('material_site_id'), cell('time')];
    if (!number || !siteId || !isValidDate(time)) continue;

    const site = store.peek('material-site', siteId) ?? (yield* store.find('material-site', siteId));
    reportedTickets.push({ number, siteId, day: dayOf(time, zoneOf(site)) });
  }

  const tickets: Ticket[] = [];

  for (const group of groupToMap(reportedTickets, ({ siteId, day }) => `${siteId} ${day}`).values()) {
    const [{ siteId, day }] = group;
    const filter = {
      'material-site': siteId,
      'transaction-date': day,
      'ticket-number': group.map(({ number }) => number).join(','),
    };

    tickets.push(
      ...(yield* dispatch.use(QueryAll).perform('material-transaction', { filter, include: INCLUDES })),
    );
  }

  return sortByDate(sortBy(tickets, 'ticketNumber'), 'transactionAt');
}

/** Lists the tickets that an uploaded report names. */
export const DispatchTickets = observer(function DispatchTickets({ dispatch }: { dispatch: Dispatch }) {
  const formatDateTime = useFormatDateTime();
  const tickets = useComputedTask(dispatch, fetchDispatchTickets);
  const rowCount = dispatch.ticketReport?.transformResult?.rows?.length ?? 0;

  return (
    <LoadedItems from={tickets} empty={{ title: 'No tickets of this report were found', isCompact: true }}>
      {(rows) => (
        <>
          {rows.length < rowCount && (
            <p className="px-gutter py-2 text-ink-muted">
              Found {countOf(rows.length, 'ticket')} for {rowCount} rows of the report.
            </p>
          )}
          <DataTable
            aria-label="Tickets of the report"
            rows={rows}
            columns={[
              {
                header: 'Time',
                value: (ticket) => ticket.transactionAt,
                cell: (ticket) =>
                  formatDateTime(ticket.transactionAt, 'MMM D, h:mm A', { timeZone: zoneOf(ticket) }),
              },
              { header: 'Ticket', value: (ticket) => ticket.ticketNumber },
              { header: 'Site', isWideOnly: true, value: (ticket) => ticket.materialSiteName },
              { header: 'Material', isWideOnly: true, value: (ticket) => ticket.materialType?.name },
              {
                header: 'Trucker',
                isWideOnly: true,
                value: (ticket) => ticket.trip?.tenderJobScheduleShift?.acceptedTrucker?.companyName,
              },
              {
                header: 'Tons',
                type: 'number',
                format: { precision: 2 },
                total: (items) => sumBy(countedLoads(items), 'tons'),
                value: (ticket) => ticket.tons,
              },
              {
                header: 'Status',
                isWideOnly: true,
                value: (ticket) => ticket.status,
                cell: (ticket) => <StatusBadge status={ticket.isVoided ? 'voided' : ticket.status} />,
              },
            ]}
          />
        </>
      )}
    </LoadedItems>
  );
});
