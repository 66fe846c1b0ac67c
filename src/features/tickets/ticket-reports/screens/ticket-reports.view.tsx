import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { sortByDescending } from '@lib/lists/sort-by';
import { formatNumber } from '@lib/numbers/format-number';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { FileTrigger } from '@ui/buttons/file-trigger';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { Facts } from '@ui/text/facts';
import { useState } from 'react';
import { problemsOf, ReportState } from '../report-state';
import { UploadDialog } from '../upload-dialog';
import { LISTED_INCLUDES, TicketReportsRoute } from './ticket-reports.route';

export const TicketReportsView = routeView(TicketReportsRoute, ({ route, modelTask }) => {
  const formatWhen = useFormatWhen();
  const queryAll = useService(QueryAll);
  const [file, setFile] = useState<File>();
  const reports = useService(Store)
    .peekAll('ticket-report')
    .filter((report) => !report.isNew && report.ticketReportType?.brokerId === route.branchId);

  // The server may still be reading these files, or dispatching their tickets.
  const awaited = reports.filter(
    (report) => !report.latestTicketReportDispatch && problemsOf(report).length === 0,
  );
  const following = useComputedTask(
    awaited.map(({ id }) => id),
    (ids) => queryAll.byIds('ticket-report', ids, { include: LISTED_INCLUDES }),
  );
  useRefreshWhileShown(following);

  return (
    <PageLayout
      title="Ticket Reports"
      subtitle="Files that list tickets, as they were read"
      icon="file"
      actions={
        <FileTrigger onSelect={(files) => setFile(files?.[0])}>
          <Btn icon="upload">Upload Report</Btn>
        </FileTrigger>
      }
    >
      {file && <UploadDialog file={file} branchId={route.branchId} onClose={() => setFile(undefined)} />}
      <LoadedList
        aria-label="Reports"
        from={modelTask}
        items={sortByDescending(reports, 'createdAt')}
        empty={{
          icon: 'file',
          title: 'No ticket reports yet',
          description: 'The reports that suppliers send to this branch appear here.',
        }}
      >
        {(report) => (
          <ListItem
            title={report.fileName ?? `Report #${report.id}`}
            subtitle={<Facts of={[report.ticketReportType?.name, formatWhen(report.createdAt)]} />}
            aside={
              <span className="flex items-center gap-2 tabular-nums">
                {formatNumber(report.tonsSum, { precision: 2 })} tons
                <ReportState report={report} />
              </span>
            }
            link={{ to: '~ticket-reports.show', params: { ticket_report_id: report.id } }}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
