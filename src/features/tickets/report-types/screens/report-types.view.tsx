import { routeView } from '@core/router/route-view';
import { countOf } from '@lib/text/pluralize';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { ReportTypesRoute } from './report-types.route';

export const ReportTypesView = routeView(ReportTypesRoute, ({ modelTask }) => (
  <PageLayout
    title="Ticket Report Types"
    subtitle="How each kind of uploaded ticket report is read"
    icon="file"
  >
    <LoadedList
      aria-label="Report types"
      from={modelTask}
      empty={{
        icon: 'file',
        title: 'No report types yet',
        description: 'Ask support to set one up for the reports that your suppliers send.',
      }}
    >
      {(type) => (
        <ListItem
          title={type.name ?? `Type #${type.id}`}
          subtitle={countOf(type.truckersConfig.length, 'trucker')}
          link={{ to: '~ticket-report-types.show', params: { ticket_report_type_id: type.id } }}
        />
      )}
    </LoadedList>
  </PageLayout>
));
