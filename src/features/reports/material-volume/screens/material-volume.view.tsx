import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import type { SummaryRow } from '@records/summaries/summary-table';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { DateStepper } from '@ui/dates/date-stepper';
import { LoadingRows } from '@ui/loading/loading-rows';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { type DayVolume, VolumeScoreboard } from '../volume-scoreboard';
import { InboundTable, OutboundByCustomer, OutboundBySite, VolumeByHour } from '../volume-tables';
import { MaterialVolumeRoute } from './material-volume.route';

export const MaterialVolumeView = routeView(MaterialVolumeRoute, ({ screen }) => {
  const nav = useService(NavHierarchy);
  const date = screen.day;
  const board = useViewState(VolumeScoreboard, { date, brokerId: screen.params.branch_id ?? '' });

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
        <OfDay volume={board.byHour} date={date}>
          {(rows) => <VolumeByHour rows={rows} />}
        </OfDay>
        <OfDay volume={board.inbound} date={date}>
          {(rows) => <InboundTable rows={rows} />}
        </OfDay>
        <OfDay volume={board.outboundByCustomer} date={date}>
          {(rows) => <OutboundByCustomer rows={rows} />}
        </OfDay>
        <OfDay volume={board.outboundBySite} date={date}>
          {(rows) => <OutboundBySite rows={rows} />}
        </OfDay>
      </div>
    </PageLayout>
  );
});

interface OfDayProps {
  volume: DayVolume;
  date: string;
  children: (rows: readonly SummaryRow[]) => ReactNode;
}

/** Shows the figures of one day. They stay during a refresh, and disappear when the user picks another day. */
const OfDay = observer(function OfDay({ volume, date, children }: OfDayProps) {
  const value = volume.value?.date === date ? volume.value : undefined;
  const { isComputing, errors, retry } = volume;

  return (
    <Loaded
      from={{ value, isLoading: !value && isComputing, errors, retry }}
      skeleton={
        <Card>
          <LoadingRows count={4} />
        </Card>
      }
    >
      {({ table }) => children(table.rows)}
    </Loaded>
  );
});
