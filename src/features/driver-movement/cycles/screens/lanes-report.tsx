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
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { Cycle } from '../construct-cycles';
import { LaneBars } from '../lane-bars';
import { averageDrive, filterCycles, lanesOf } from '../lanes';
import { LanesTable } from '../lanes-table';
import { DriversTable, SiteWaitsTable } from '../observation-tables';
import type { ReportPlan } from '../records/driver-movement-report';
import type { LanesReportScreen } from './lanes-report.route';

interface LanesReportProps {
  screen: LanesReportScreen;
  plans: Loadable<readonly ReportPlan[]>;
}

export const LanesReport = observer(function LanesReport({ screen, plans }: LanesReportProps) {
  const cycles = (plans.value ?? []).flatMap((plan) => plan.cyclesAndMovementFragments);
  const shown = filterCycles(cycles, screen);

  return (
    <PageLayout title="Driver Movement" icon="route" width="full" toolbar={<ListFilters screen={screen} />}>
      <Loaded from={plans}>{() => <Lanes cycles={shown} />}</Loaded>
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
      <SiteWaitsTable cycles={cycles} />
      <DriversTable cycles={cycles} timeZoneId={timeZoneId} spansDays />
    </>
  );
});
