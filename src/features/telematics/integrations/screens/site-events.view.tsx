import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { ListFilters } from '@ui/filters/list-filters';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { SiteEventsRoute } from './site-events.route';

export const SiteEventsView = routeView(SiteEventsRoute, ({ screen, modelTask: loaded }) => {
  const format = useFormatDateTime();
  const { branchTimeZoneId: timeZone } = useService(NavHierarchy);

  return (
    <ReportPage
      title="Site Events"
      subtitle="What the outside service reports of each truck"
      icon="link"
      toolbar={<ListFilters screen={screen} />}
      from={loaded}
      isEmpty={(events) => events.length === 0}
      empty={{ title: 'No events', description: 'No truck reported anything in this period.' }}
    >
      {(events) => (
        <DataTable
          title="Events"
          isExportable
          rows={events}
          columns={[
            {
              header: 'Time',
              value: ({ eventAt }) => eventAt,
              cell: ({ eventAt }) => format(eventAt, 'lll', { timeZone }),
            },
            { header: 'Truck', value: ({ truck }) => truck },
            { header: 'Event', value: ({ eventName }) => eventName },
          ]}
        />
      )}
    </ReportPage>
  );
});
