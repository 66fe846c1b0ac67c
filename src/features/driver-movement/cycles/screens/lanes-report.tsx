import { useService } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import { formatNumber } from '@lib/numbers/format-number';
import { mean } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { OnceNearView } from '@ui/scrolling/once-near-view';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { Cycle } from '../construct-cycles';
import { LaneBars } from '../lane-bars';
import { averageDrive, filterCycles, lanesOf } from '../lanes';
import { LanesTable } from '../lanes-table';
import type { TrackedPlans } from '../load-report-plans';
import { DriversTable, SiteWaitsTable } from '../observation-tables';
import type { LanesReportScreen } from './lanes-report.route';

const TABLE_HEIGHT = 1200;

interface LanesReportProps {
  screen: LanesReportScreen;
  plans: Loadable<TrackedPlans>;
}

export const LanesReport = observer(function LanesReport({ screen, plans }: LanesReportProps) {
  return (
    <PageLayout
      title="Driver Movement"
      subtitle="How long trucks wait and drive on each way from origin to destination"
      icon="route"
      width="full"
      toolbar={<ListFilters screen={screen} />}
    >
      <Loaded from={plans}>{({ cycles }) => <Lanes cycles={filterCycles(cycles, screen)} />}</Loaded>
    </PageLayout>
  );
});

const minutes = (count: Maybe<number>) => (count == null ? null : `${Math.round(count)} min`);

const Lanes = observer(function Lanes({ cycles }: { cycles: readonly Cycle[] }) {
  const { timeZoneId } = useService(NavHierarchy);
  const goodDataLanes = lanesOf(cycles).filter(({ validCycles }) => validCycles.length > 0);
  const valid = goodDataLanes.flatMap(({ validCycles }) => validCycles);

  if (valid.length === 0) {
    return (
      <Card>
        <EmptyState
          icon="route"
          title="No tracked loads"
          description="A load shows here when the driver's phone recorded it from one site to the other. Try other days or filters."
        />
      </Card>
    );
  }

  return (
    <>
      <Card>
        <CardCells>
          <CardCell label="Tracked loads" hint={`of ${formatNumber(cycles.length)} hauled`}>
            {formatNumber(valid.length)}
          </CardCell>
          <CardCell label="Lanes">{goodDataLanes.length}</CardCell>
          <CardCell label="At the origin" hint="on average">
            {minutes(mean(valid.map(({ originMinutes }) => originMinutes)))}
          </CardCell>
          <CardCell label="Loaded drive" hint="on average">
            {minutes(averageDrive(valid, 'loadedDriveSegments')?.minutes)}
          </CardCell>
          <CardCell label="At the destination" hint="on average">
            {minutes(mean(valid.map(({ destinationMinutes }) => destinationMinutes)))}
          </CardCell>
        </CardCells>
      </Card>
      <LaneBars lanes={goodDataLanes} />
      <LanesTable lanes={goodDataLanes} timeZoneId={timeZoneId} />
      <OnceNearView height={TABLE_HEIGHT}>
        <SiteWaitsTable cycles={cycles} />
      </OnceNearView>
      <OnceNearView height={TABLE_HEIGHT}>
        <DriversTable cycles={cycles} timeZoneId={timeZoneId} spansDays />
      </OnceNearView>
    </>
  );
});
