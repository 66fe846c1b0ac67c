import { addMinutes } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { toggled } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { medianWithZeros } from '@lib/numbers/statistics';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { ChartTimeAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend, type LegendItem } from '@ui/charts/chart-legend';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { Dots, Line, Marker } from '@ui/charts/marks';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { nearest, timeScale, valueScale } from '@ui/charts/scales';
import { LoadingRows } from '@ui/loading/loading-rows';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type ChartIncident, incidentLabelLines, incidentRanges } from '../chart-incident';
import { IncidentBand } from '../incident-band';
import { barEnd, cycleLines, type CyclePoint, incidentColor, timeGrid } from './cycle-times';

interface Props<Incident> {
  cycleTimesByTime: readonly CyclePoint[];
  incidents?: readonly Incident[];
  timeZoneId: Zone;
  isLoading?: boolean;
  onClickIncident?: (incident: Incident) => void;
}

/** An incident that cost no time still shows, and can be clicked. */
const NARROWEST_BAR = 4;

const SERIES: LegendItem[] = [
  { key: 'cycles', label: 'Cycle Time', color: 'blue' },
  { key: 'median', label: 'Median', color: 'green' },
];
const INCIDENTS: LegendItem = { key: 'incidents', label: 'Incidents', color: 'red' };

/** How long the round trips took over a plan's day, with the incidents that held them up. */
export const CycleTimeChart = observer(function CycleTimeChart<Incident extends ChartIncident>(
  props: Props<Incident>,
) {
  const { timeZoneId, onClickIncident } = props;
  const formatInPlace = useFormatInPlace();
  const [hidden, setHidden] = useState<readonly string[]>([]);
  const [pointedTime, setPointedTime] = useState<Date>();
  const [hoveredId, setHoveredId] = useState<string>();

  const points = sortBy(props.cycleTimesByTime, 'x');
  if (props.isLoading) return <LoadingRows count={4} />;
  if (points.length === 0) return <EmptyState isCompact title="No cycle times yet" />;

  const bars = incidentRanges(props.incidents ?? []).map(({ incident, start }) => ({
    incident,
    start,
    minutes: incident.netImpactMinutes ?? 0,
    color: incidentColor(incident),
    lines: incidentLabelLines(incident, timeZoneId),
  }));

  const minutes = points.map(({ y }) => y);
  const grid = timeGrid([
    ...points.map(({ x }) => x),
    ...bars.flatMap(({ start }) => [start, addMinutes(start, 1)]),
  ]);

  const isOn = (key: string) => !hidden.includes(key);
  const pointed = pointedTime && isOn('cycles') ? nearest(points, pointedTime, ({ x }) => x) : undefined;
  const pointedLines = pointed
    ? cycleLines(pointed, points, formatInPlace(pointed.x, 'hh:mm A', timeZoneId))
    : [];
  const hovered = bars.find(({ incident }) => incident.id === hoveredId);

  function draw(plot: Plot) {
    const scales = { xScale: timeScale(plot, grid), yScale: valueScale(plot, minutes) };
    const { xScale, yScale } = scales;
    const widthOf = (start: Date, cost: number) =>
      cost ? xScale(barEnd(start, cost, grid)) - xScale(start) : 0;
    const middle = medianWithZeros(minutes);

    return (
      <>
        <ValueAxis plot={plot} scale={yScale} label="minutes" />
        <ChartTimeAxis {...{ plot, xScale, timeZoneId }} pattern="h:mm A" hasGrid />
        <PointerLayer
          plot={plot}
          label="Cycle"
          stops={points.map(({ x }) => xScale(x))}
          index={pointed ? points.indexOf(pointed) : -1}
          valueText={pointedLines.join(', ')}
          onMove={(x) => setPointedTime(xScale.invert(x))}
          onLeave={() => setPointedTime(undefined)}
        />

        {isOn('incidents') &&
          bars.map(({ incident, start, minutes: cost, color, lines }) => (
            <IncidentBand
              key={incident.id}
              {...{ plot, color, lines }}
              x={xScale(start)}
              width={Math.max(widthOf(start, cost), NARROWEST_BAR)}
              onHover={(isHovered) => setHoveredId(isHovered ? incident.id : undefined)}
              onClick={onClickIncident && (() => onClickIncident(incident))}
            />
          ))}
        {isOn('median') && (
          <Line {...scales} points={grid.map((x) => ({ x, y: middle }))} color="green" width={1.5} />
        )}
        {isOn('cycles') && <Dots {...scales} points={points} color="blue" />}

        {pointed && <Marker plot={plot} x={xScale(pointed.x)} y={yScale(pointed.y)} color="blue" />}
        {pointed && <ChartTooltip plot={plot} x={xScale(pointed.x)} lines={pointedLines} />}
        {hovered && <ChartTooltip plot={plot} x={xScale(hovered.start)} lines={hovered.lines} />}
      </>
    );
  }

  return (
    <div>
      <Chart label="Cycle time by Hour Of Day">{draw}</Chart>
      <ChartLegend
        items={bars.length > 0 ? [...SERIES, INCIDENTS] : SERIES}
        isOn={isOn}
        onPick={(key) => setHidden(toggled(hidden, key))}
      />
    </div>
  );
});
