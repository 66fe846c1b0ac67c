import {
  type ChartIncident,
  incidentLabelLines,
  incidentRanges,
} from '@features/hauling/charts/chart-incident';
import { IncidentBand } from '@features/hauling/charts/incident-band';
import type { Zone } from '@lib/dates/zone';
import { without } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { compact } from '@lib/values/presence';
import { Card, CardBody } from '@ui/cards/card';
import { ChartTimeAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend, type LegendItem } from '@ui/charts/chart-legend';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { Dots, Line } from '@ui/charts/marks';
import { timeScale, valueScale } from '@ui/charts/scales';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useId, useState } from 'react';
import { directionSeries, materialSeries } from './chart-series';
import { type DayLoad, productionRates, smoothed, truckFrequencies } from './day-series';
import { LayerSwitches } from './layer-switches';
import { chartLayers, INCIDENTS, type LayerKey, PLANNED_STATISTIC, STATISTIC } from './layers';
import { ReadOut } from './read-out';

interface Props {
  title: string;
  className?: string;
  actions?: ReactNode;
  planned: readonly DayLoad[];
  actual: readonly DayLoad[];
  /** The planned tons of jobs whose loads have no times. The chart cannot draw them. */
  untimedTons: number;
  incidents: readonly ChartIncident[];
  /** Whether all planned loads belong to one plan. */
  isOfOnePlan: boolean;
  materialNameOf: (materialTypeId: string) => string;
  /** Whether the chart shows the production rate. Otherwise it shows the minutes between trucks. */
  isShowingProductionRate: boolean;
  /** The time axis runs from `startAt` to `endAt`. By default, it runs from the first load to the last. */
  startAt?: Date;
  endAt?: Date;
  timeZoneId: Zone;
}

const SHORTEST_BAND = 6;

/**
 * A chart of a site's day: the planned and hauled tons in and out, the incidents, and the production rate or the minutes between
 * trucks.
 */
export const DayChart = observer(function DayChart(props: Props) {
  const { title, className, planned, actual, untimedTons, isShowingProductionRate, timeZoneId } = props;
  const label = `Tons over the day: ${title}`;
  const [hidden, setHidden] = useState<readonly LayerKey[]>([]);
  const [hoveredId, setHoveredId] = useState<string>();
  const clipId = useId();

  const loads = [...planned, ...actual];
  const untimed =
    untimedTons > 0 && `${formatNumber(untimedTons, { precision: 0 })} tons planned without times`;
  if (loads.length === 0)
    return (
      <Card title={title} className={className} actions={props.actions} shouldAnimate={false}>
        <EmptyState isCompact title={untimed || 'Nothing planned or hauled'} />
      </Card>
    );

  const isOn = (key: LayerKey) => !hidden.includes(key);
  const typeIds = uniq(compact(loads.map(({ materialTypeId }) => materialTypeId)));
  const hasLinePerMaterialType = props.isOfOnePlan && typeIds.length > 1;

  const directions = directionSeries({ planned, actual, isOn });
  const series = [
    ...directions,
    ...(hasLinePerMaterialType
      ? materialSeries({ planned, actual, isOn }, typeIds, props.materialNameOf)
      : []),
  ];

  const statistic = isShowingProductionRate ? 'Production Rate' : 'Trucking Frequency';
  const statisticOf = (of: readonly DayLoad[]) =>
    isShowingProductionRate ? productionRates(of) : smoothed(truckFrequencies(of));
  const unit = isShowingProductionRate ? 'tons' : 'min';
  const statistics = [
    { key: 'showSelectedProductionStat', label: `${statistic}, planned`, unit, points: statisticOf(planned) },
    { key: 'showSelectedActualProductionStat', label: statistic, unit, points: statisticOf(actual) },
  ] as const;

  const incidents = isOn('showIncidents') ? incidentRanges(props.incidents) : [];
  const hovered = incidents.find(({ incident }) => incident.id === hoveredId);
  const times = loads.map(({ at }) => at).toSorted((a, b) => Number(a) - Number(b));
  const { startAt = times[0], endAt = times.at(-1) } = props;
  const hasWindow = !!props.startAt || !!props.endAt;

  const draw = (plot: Plot) => {
    const xScale = timeScale(plot, compact([startAt, endAt]));
    const yScale = valueScale(
      plot,
      series.flatMap(({ points }) => points.map(({ y }) => y)),
    );
    const statisticScale = valueScale(
      plot,
      statistics.flatMap(({ points }) => points.map(({ y }) => y)),
    );
    const stops = times.filter((at) => xScale(at) >= 0 && xScale(at) <= plot.width);

    return (
      <>
        <ValueAxis plot={plot} scale={yScale} label="Tons" />
        {statistics.some(({ points }) => points.length > 0) && (
          <ValueAxis
            plot={plot}
            scale={statisticScale}
            label={isShowingProductionRate ? 'Tons/hour' : 'Minutes'}
            side="right"
          />
        )}
        <ChartTimeAxis {...{ plot, xScale, timeZoneId }} pattern="h:mm A" />

        <clipPath id={clipId}>
          <rect {...plot} />
        </clipPath>
        <g clipPath={hasWindow ? `url("#${clipId}")` : undefined}>
          {statistics.map(
            ({ key, points }) =>
              isOn(key) && (
                <Line
                  key={key}
                  {...{ xScale, points }}
                  yScale={statisticScale}
                  color={key === 'showSelectedProductionStat' ? PLANNED_STATISTIC : STATISTIC}
                  width={1.5}
                  isDashed={key === 'showSelectedProductionStat'}
                  isSmooth
                />
              ),
          )}
          {series.map(({ key, points, color, isDashed, hasLine, hasDots }) => (
            <g key={key}>
              {hasLine && <Line {...{ xScale, yScale, points, color, isDashed }} />}
              {hasDots && <Dots {...{ xScale, yScale, points, color }} radius={isDashed ? 1 : 2} />}
            </g>
          ))}
        </g>

        <ReadOut {...{ plot, label, xScale, statistics, stops, timeZoneId }} series={directions} />
        {incidents.map(({ incident, start, end }) => (
          <IncidentBand
            key={incident.id}
            plot={plot}
            color={INCIDENTS}
            x={xScale(start)}
            width={Math.max(xScale(end) - xScale(start), SHORTEST_BAND)}
            lines={incidentLabelLines(incident, timeZoneId)}
            onHover={(isHovered) => setHoveredId(isHovered ? incident.id : undefined)}
          />
        ))}
        {hovered && (
          <ChartTooltip
            plot={plot}
            x={xScale(hovered.start)}
            lines={incidentLabelLines(hovered.incident, timeZoneId)}
          />
        )}
      </>
    );
  };

  const legend = compact<LegendItem>([
    ...series.filter(({ hasLine, hasDots }) => hasLine || hasDots),
    ...statistics.map(
      ({ key, label: name, points }) =>
        isOn(key) &&
        points.length > 0 && {
          key,
          label: name,
          color: key === 'showSelectedProductionStat' ? PLANNED_STATISTIC : STATISTIC,
          isDashed: key === 'showSelectedProductionStat',
        },
    ),
    incidents.length > 0 && { key: 'incidents', label: 'Incidents', color: INCIDENTS },
  ]);

  return (
    <Card
      title={title}
      className={className}
      shouldAnimate={false}
      actions={
        <>
          <LayerSwitches
            layers={chartLayers(statistic, hasLinePerMaterialType)}
            isOn={isOn}
            onToggle={(key) => setHidden(isOn(key) ? [...hidden, key] : without(hidden, key))}
          />
          {props.actions}
        </>
      }
    >
      <CardBody>
        <Chart label={label} hasRightAxis>
          {draw}
        </Chart>
        {isOn('showLegend') && <ChartLegend items={legend} />}
        {untimed && <p className="text-center text-xs text-ink-subtle">Not drawn: {untimed}</p>}
      </CardBody>
    </Card>
  );
});
