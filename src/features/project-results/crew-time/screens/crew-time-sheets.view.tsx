import { routeView } from '@core/router/route-view';
import { planLink } from '@features/plans/navigation/plan-link';
import { hoursOf } from '@features/time-sheets/line-items/line-item-tree';
import { formatJobName } from '@lib/labels/job-labels';
import { formatKey } from '@lib/labels/key-labels';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Card } from '@ui/cards/card';
import { ListFilters } from '@ui/filters/list-filters';
import { TextLink } from '@ui/navigation/text-link';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { filteredLineItems, type LineItem, planOf } from '../crew-line-items';
import { CrewTimeSheetsRoute } from './crew-time-sheets.route';

const MINUTES_PER_HOUR = 60;

export const CrewTimeSheetsView = routeView(CrewTimeSheetsRoute, ({ route, screen, modelTask }) => (
  <PageLayout
    title="Crew Time Sheets"
    subtitle={`The hours of the machines and the people on the ${route.isReport ? 'branch' : 'project'}’s plans.`}
    icon="time-sheet"
    width="full"
    toolbar={<ListFilters screen={screen} showSearchButton={false} />}
  >
    <LoadedItems
      from={modelTask}
      empty={{
        icon: 'time-sheet',
        title: 'No hours yet',
        description: 'Hours appear once the crew of a plan has time sheets.',
      }}
    >
      {(items) => {
        const { equipment, labor } = filteredLineItems(items, screen.narrowing);
        // If the user selects the rejected time sheets, the total is how many hours still have to be corrected.
        const total = screen.narrowing.status === 'rejected' ? 'sum' : hoursOf;

        return (
          <div className="grid grid-cols-1 gap-4">
            <Card title="Equipment" icon="equipment">
              <Hours label="Equipment hours" items={equipment} total={total} />
            </Card>
            <Card title="Labor" icon="laborer">
              <Hours label="Labor hours" items={labor} total={total} />
            </Card>
          </div>
        );
      }}
    </LoadedItems>
  </PageLayout>
));

interface HoursProps {
  label: string;
  items: readonly LineItem[];
  total: Column<LineItem>['total'];
}

const Hours = observer(function Hours({ label, items, total }: HoursProps) {
  const formatDateTime = useFormatDateTime();

  return (
    <DataTable
      aria-label={label}
      rows={items}
      emptyText="No hours"
      columns={[
        {
          header: 'Start',
          value: ({ startAt }) => startAt,
          cell: (item) =>
            formatDateTime(item.startAt, 'MMM D, LT', { timeZone: zoneOf(item.timeSheet ?? item) }),
        },
        {
          header: 'Name',
          wraps: true,
          value: ({ timeSheet }) => timeSheet?.subjectName,
        },
        {
          header: 'Plan',
          isWideOnly: true,
          wraps: true,
          value: (item) => formatJobName(planOf(item)),
          cell(item) {
            const plan = planOf(item);
            return plan && <TextLink {...planLink(plan)}>{formatJobName(plan)}</TextLink>;
          },
        },
        {
          header: 'Cost Code',
          isWideOnly: true,
          className: 'min-w-32 whitespace-normal',
          value: ({ costCode }) => costCode?.label,
        },
        {
          header: 'Hours',
          type: 'number',
          format: { format: '0,0.00' },
          value: ({ durationMinutes }) => durationMinutes / MINUTES_PER_HOUR,
          total,
        },
        {
          header: 'Break (min)',
          isWideOnly: true,
          type: 'number',
          value: ({ breakMinutes }) => breakMinutes,
        },
        {
          header: 'Status',
          isWideOnly: true,
          value: ({ timeSheet }) => formatKey(timeSheet?.status),
          cell: ({ timeSheet }) => timeSheet && <StatusBadge status={timeSheet.status} />,
        },
      ]}
    />
  );
});
