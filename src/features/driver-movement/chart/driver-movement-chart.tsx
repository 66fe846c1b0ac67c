import { useViewState } from '@core/views/use-view-state';
import { Chart } from '@ui/charts/chart';
import { ChartLegend, type LegendItem } from '@ui/charts/chart-legend';
import { ServerErrors } from '@ui/errors/server-errors';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { ChartDrawing, type ChartParts, rowsOf } from './chart-drawing';
import type { DriverMovementChartProps } from './chart-props';
import { ChartToolbar } from './chart-toolbar';
import { ChartTickets } from './editing/chart-tickets';
import { ChartTrips } from './editing/chart-trips';
import { ROW_HEIGHT } from './frame';
import { TRACK_COLORS } from './layers/track-layer';
import { MovementChartState } from './movement-chart-state';
import { PlanLocationForm } from './plan-location-form';
import { SelectionPanel } from './selection-panel';

const HEIGHTS = { inline: 170, full: 280 };

const LEGEND: LegendItem[] = [
  { key: 'job-site', label: 'At the job site', color: TRACK_COLORS.jobSite },
  { key: 'material-site', label: 'At a material site', color: TRACK_COLORS.materialSite },
  { key: 'stopped', label: 'Stopped elsewhere', color: TRACK_COLORS.stopped },
  { key: 'driving', label: 'Driving', color: TRACK_COLORS.driving },
];

/** Draws a driver's distance from the job site over time. The user can compare it with the tickets, trips and time cards. */
export const DriverMovementChart = observer(function DriverMovementChart(props: DriverMovementChartProps) {
  // With the key, each movement gets a new chart. Otherwise the selection and the tickets of the former shift would stay.
  const { movement } = props;
  const key = 'movements' in movement ? movement.movements.map(({ id }) => id).join() : movement.id;

  return <MovementChart key={key} {...props} />;
});

const MovementChart = observer(function MovementChart(props: DriverMovementChartProps) {
  const chart = useViewState(MovementChartState, props);
  const tickets = useViewState(ChartTickets, { chart });
  const trips = useViewState(ChartTrips, { chart });
  const parts = { chart, tickets, trips };

  const range = chart.timeRange;
  if (!range) return <EmptyState isCompact title="No positions have been recorded" />;

  const height = (props.isInlineChart ? HEIGHTS.inline : HEIGHTS.full) + rowsOf(chart).length * ROW_HEIGHT;
  const [plan] = chart.jobProductionPlans;
  const position = chart.selectedValueForLocationCreation;

  return (
    <div className="grid grid-cols-1 gap-2">
      <ChartToolbar {...parts} />
      <div>
        <Chart label="Driver movement" height={height}>
          {(plot) => <ChartDrawing {...parts} {...{ plot, range }} />}
        </Chart>
        {!props.isInlineChart && <ChartLegend items={LEGEND} />}
      </div>
      <Failures {...parts} />
      <SelectionPanel {...parts} />

      {plan && position && (
        <PlanLocationForm
          jobProductionPlanId={plan.id}
          position={position}
          onClose={chart.stopAddingLocation}
        />
      )}
    </div>
  );
});

const Failures = observer(function Failures({ tickets, trips }: ChartParts) {
  return (
    <>
      <FailedPart heading="The tickets could not be loaded" from={tickets.loading} />
      <FailedPart heading="The trips could not be loaded" from={trips.loading} />
      <ServerErrors
        heading="The tickets may be out of date"
        errors={tickets.afterMaterialTransactionSaveTask.serverErrors}
        onRetry={tickets.afterMaterialTransactionSaveTask.start}
      />
      <ServerErrors heading="The ticket was not moved" errors={tickets.lastMoved?.saveTask.serverErrors} />
    </>
  );
});
