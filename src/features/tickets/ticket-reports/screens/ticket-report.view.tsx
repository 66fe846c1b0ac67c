import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { sortByDate } from '@lib/dates/compare-dates';
import { isValidDate } from '@lib/dates/instant';
import { formatKey } from '@lib/labels/key-labels';
import { formatNumber } from '@lib/numbers/format-number';
import type { Numeric } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { DataTable } from '@ui/tables/data-table';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { DispatchTickets } from '../dispatch-tickets';
import { problemsOf, type ReportProps, ReportState } from '../report-state';
import { ReportTimeCards } from '../report-time-cards';
import { TicketReportRoute } from './ticket-report.route';

export const TicketReportView = observer(function TicketReportView() {
  const { modelTask } = useRoute(TicketReportRoute);
  const formatWhen = useFormatWhen();
  // The server may still be reading the file, or dispatching its tickets.
  useRefreshWhileShown(modelTask);

  return (
    <RecordPage
      from={modelTask}
      title="Ticket Report"
      icon="file"
      width="full"
      header={(report) => ({
        title: report.fileName ?? `Report #${report.id}`,
        subtitle: (
          <Facts
            of={[
              report.ticketReportType?.name,
              formatWhen(report.createdAt),
              `${formatNumber(report.tonsSum, { precision: 2 })} tons`,
            ]}
          />
        ),
        status: <ReportState report={report} />,
      })}
    >
      {(report) => (
        <>
          {problemsOf(report).map((problem, index) => (
            <AlertBox key={index} tone="red">
              {problem}
            </AlertBox>
          ))}
          <Dispatches report={report} />
          <ReportTimeCards report={report} />
          <ReadRows report={report} />
        </>
      )}
    </RecordPage>
  );
});

const Dispatches = observer(function Dispatches({ report }: ReportProps) {
  const formatWhen = useFormatWhen();

  return sortByDate(report.ticketReportDispatches, 'createdAt')
    .toReversed()
    .map((dispatch) => (
      <Card key={dispatch.id} title={`Dispatched ${formatWhen(dispatch.createdAt)}`}>
        <CardRow label="Fulfilled">{dispatch.isFulfilled ? 'Yes' : 'No'}</CardRow>
        <CardRow label="Approved on time cards">
          {formatNumber(dispatch.fulfillmentApprovedTimeCardTons, { precision: 2 })} tons
        </CardRow>
        <DispatchTickets dispatch={dispatch} />
      </Card>
    ));
});

type Cells = readonly Maybe<Numeric>[];

/** Shows the rows of the uploaded file as they are. */
const ReadRows = observer(function ReadRows({ report }: ReportProps) {
  const headers = report.transformResult?.headers ?? [];
  const rows = report.transformResult?.rows ?? [];
  const formatWhen = useFormatWhen();
  const store = useService(Store);
  if (rows.length === 0) return null;

  const siteOf = (cells: Cells) =>
    store.peek('material-site', String(cells[headers.indexOf('material_site_id')] ?? ''));

  return (
    <DataTable<Cells>
      title="As it was read"
      aria-label="Rows of the report"
      rows={rows}
      columns={headers.map((header, index) => ({
        header: formatKey(header),
        key: `${header} ${index}`,
        hidden: header.endsWith('_id'),
        cell: (cells) =>
          header === 'time' && isValidDate(cells[index])
            ? formatWhen(cells[index], { timeZone: zoneOf(siteOf(cells) ?? report) })
            : cells[index],
      }))}
    />
  );
});
