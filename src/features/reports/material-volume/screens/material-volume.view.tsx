import { routeView } from '@core/router/route-view';
import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { useSummary } from '@records/summaries/load-summary';
import type { SummaryRow } from '@records/summaries/summary-table';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { DateStepper } from '@ui/dates/date-stepper';
import { LoadingRows } from '@ui/loading/loading-rows';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { InboundTable, OutboundByCustomer, OutboundBySite, VolumeByHour } from '../volume-tables';
import { MaterialVolumeRoute } from './material-volume.route';

const BASE_MATERIAL = 'material_type_fully_qualified_name_base';

export const MaterialVolumeView = routeView(MaterialVolumeRoute, ({ screen }) => {
  const nav = useService(NavHierarchy);
  const date = screen.day;

  return (
    <PageLayout
      title="Material Volume"
      subtitle="What came in and went out on the day"
      icon="ton"
      width="full"
      toolbar={
        <DateStepper value={date} onChange={(day) => (screen.date = nav.unlessToday(day, screen.date))} />
      }
    >
      <div className="grid grid-cols-1 gap-4">
        <OfDay date={date} groupBy={['hour']}>
          {(rows) => <VolumeByHour rows={rows} />}
        </OfDay>
        <OfDay date={date} groupBy={['material_site', 'material_type']} direction="inbound">
          {(rows) => <InboundTable rows={rows} />}
        </OfDay>
        <OfDay date={date} groupBy={['customer', BASE_MATERIAL]} direction="outbound">
          {(rows) => <OutboundByCustomer rows={rows} />}
        </OfDay>
        <OfDay date={date} groupBy={['material_site', 'hour', BASE_MATERIAL]} direction="outbound">
          {(rows) => <OutboundBySite rows={rows} />}
        </OfDay>
      </div>
    </PageLayout>
  );
});

interface OfDayProps {
  date: string;
  groupBy: readonly string[];
  /** Whether a ticket is inbound or outbound depends on its material sites. */
  direction?: 'inbound' | 'outbound';
  children: (rows: readonly SummaryRow[]) => ReactNode;
}

/** Adds up the tickets of one day. The figures stay during a refresh, and disappear when the user picks another day. */
const OfDay = observer(function OfDay({ date, groupBy, direction, children }: OfDayProps) {
  const broker = useParam('branch_id');
  const summary = useSummary('material-transaction-summary', {
    groupBy,
    filters: { broker, date_min: date, date_max: date, ...(direction && { direction }) },
  });
  useRefreshWhileShown(summary, { every: 5 * 60_000 });

  return (
    <Loaded
      from={summary.current}
      skeleton={
        <Card>
          <LoadingRows count={4} />
        </Card>
      }
    >
      {({ rows }) => children(rows)}
    </Loaded>
  );
});
