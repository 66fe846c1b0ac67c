import { paletteColor } from '@lib/colors/palette';
import { compact } from '@lib/values/presence';
import { ChartTimeAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend, type LegendItem, Swatch } from '@ui/charts/chart-legend';
import { Band, Dots, Line, Marker } from '@ui/charts/marks';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { nearest, timeScale, valueScale } from '@ui/charts/scales';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { incidentRanges } from '../chart-incident';
import { followedPoints, type Production, PRODUCTION_COLORS, readingsAt } from './production-readings';

/** A plan's production against its segments, with the values under the pointer; at first, the latest ones. */
export const DerivedSegmentsChart = observer(function DerivedSegmentsChart(production: Production) {
  const { producedTons, segmentData, goalData, goalQuantity, productionRateData, timeZoneId } = production;
  const [pointedTime, setPointedTime] = useState<Date>();

  const points = followedPoints(production);
  const time = pointedTime ?? points.at(-1)?.x;
  const point = time && nearest(points, time, ({ x }) => x);
  if (!time || !point) return <EmptyState isCompact title="No segments or tickets yet" />;

  const hasTickets = producedTons.length > 0;
  const readings = readingsAt(production, time);
  const incidents = incidentRanges(production.incidents, production.now);

  const plannedProfile = [
    ...segmentData.slice(0, 1).map(({ start }) => ({ x: start, y: 0 })),
    ...segmentData,
  ];
  const tonPoints = [...producedTons, ...plannedProfile, ...goalData];

  const legend = compact<LegendItem>([
    hasTickets && { key: 'produced', label: 'Produced', color: PRODUCTION_COLORS.produced },
    segmentData.length > 0 && { key: 'segments', label: 'Segments', color: PRODUCTION_COLORS.segments },
    goalData.length > 0 && { key: 'goal', label: 'Plan from 1st ticket', color: PRODUCTION_COLORS.goal },
    !!goalQuantity && { key: 'goal-quantity', label: 'Goal', color: PRODUCTION_COLORS.goalQuantity },
    hasTickets && { key: 'rate', label: 'Production Rate', color: PRODUCTION_COLORS.rate },
    incidents.length > 0 && { key: 'incidents', label: 'Incidents', color: PRODUCTION_COLORS.incident },
  ]);

  const draw = (plot: Plot) => {
    const xScale = timeScale(plot, [
      production.span.startAt,
      ...[...tonPoints, ...productionRateData].map(({ x }) => x),
    ]);
    const yScale = valueScale(plot, [...tonPoints.map(({ y }) => y), goalQuantity ?? 0]);
    const rateScale = valueScale(
      plot,
      productionRateData.map(({ y }) => y),
    );
    const goalLine = goalQuantity ? xScale.domain().map((x) => ({ x, y: goalQuantity })) : [];
    const scales = { xScale, yScale };

    return (
      <>
        <ValueAxis plot={plot} scale={yScale} label="Tons" />
        {hasTickets && <ValueAxis plot={plot} scale={rateScale} label="Production Rate" side="right" />}
        <ChartTimeAxis {...{ plot, xScale, timeZoneId }} label="Time" hasGrid />

        {incidents.map(({ incident, start, end }) => (
          <Band
            key={incident.id}
            plot={plot}
            x={xScale(start)}
            width={xScale(end) - xScale(start)}
            color={PRODUCTION_COLORS.incident}
            stroke="none"
          />
        ))}
        {hasTickets && (
          <Line
            xScale={xScale}
            yScale={rateScale}
            points={productionRateData}
            color={PRODUCTION_COLORS.rate}
          />
        )}
        <Line {...scales} points={goalLine} color={PRODUCTION_COLORS.goalQuantity} width={1} isDashed />
        <Line {...scales} points={goalData} color={PRODUCTION_COLORS.goal} width={1} />
        <Line {...scales} points={plannedProfile} color={PRODUCTION_COLORS.segments} />
        <Dots {...scales} points={segmentData} color={PRODUCTION_COLORS.segments} radius={4} />
        <Line {...scales} points={producedTons} color={PRODUCTION_COLORS.produced} />
        <Dots
          {...scales}
          points={producedTons}
          color={PRODUCTION_COLORS.produced}
          radius={plot.width < 400 ? 2 : 3.5}
        />

        <Marker
          plot={plot}
          x={xScale(point.x)}
          y={yScale(point.y)}
          color={hasTickets ? PRODUCTION_COLORS.produced : PRODUCTION_COLORS.segments}
        />
        <PointerLayer
          plot={plot}
          label="Time of day"
          stops={points.map(({ x }) => xScale(x))}
          index={points.indexOf(point)}
          valueText={readings.map(({ label, value }) => `${label} ${value}`).join(', ')}
          onMove={(x) => setPointedTime(xScale.invert(x))}
        />
      </>
    );
  };

  return (
    <div className="@container">
      <div className="grid grid-cols-1 items-start gap-4 @4xl:grid-cols-[minmax(0,1fr)_21rem]">
        <div>
          <Chart label="Production against the plan" height={360} hasRightAxis={hasTickets}>
            {draw}
          </Chart>
          <ChartLegend items={legend} />
        </div>

        <dl className="divide-y text-[0.8125rem]">
          {readings.map(({ label, value, color }) => (
            <div key={label} className="flex items-baseline justify-between gap-3 py-2">
              <dt className="flex items-baseline gap-2 text-ink-muted">
                {color && <Swatch fill={paletteColor(color)} />} {label}
              </dt>
              <dd className="max-w-3/5 shrink-0 text-right font-medium tabular-nums">{value}</dd>
            </div>
          ))}
        </dl>
      </div>
    </div>
  );
});
