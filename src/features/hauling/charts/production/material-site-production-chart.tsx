import { addMinutes } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { formatNumber } from '@lib/numbers/format-number';
import { minWithBlanksAsZero } from '@lib/numbers/statistics';
import { ChartTimeAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend, type LegendItem } from '@ui/charts/chart-legend';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { Dots, Line } from '@ui/charts/marks';
import { timeScale, valueScale } from '@ui/charts/scales';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { incidentRanges } from '../chart-incident';
import { IncidentBand } from '../incident-band';
import { productionTotals, siteIncidentLines, siteSeries, type SiteProduction } from './site-series';

interface Props extends SiteProduction {
  timeZoneId: Zone;
  /** Called with the plan of the series that the user picks in the legend, or with nothing. */
  onSelectPlan?: (jobProductionPlanId: string | undefined) => void;
}

const WIDTH_WITHOUT_DURATION = 10;

const RATE: LegendItem = { key: 'rate', label: 'Production Rate, in tons per hour', color: 'yellow-dark' };
const INCIDENTS: LegendItem = { key: 'incidents', label: 'Incidents', color: 'red' };

/** A site's day: a line of cumulative tons for each material category and plan, and the site's rate. */
export const MaterialSiteProductionChart = observer(function MaterialSiteProductionChart(props: Props) {
  const { allTransactions, span, productionRateData, timeZoneId } = props;
  const [selectedKey, setSelectedKey] = useState<string>();
  const [hoveredId, setHoveredId] = useState<string>();

  if (allTransactions.length === 0) return <EmptyState isCompact title="No tickets on this day" />;

  const series = siteSeries(allTransactions);
  const selected = series.find(({ key }) => key === selectedKey);
  const { onPlan, offPlan } = productionTotals(series);

  const cumTons = allTransactions.map((ticket) => ticket.cumTons);
  const rates = productionRateData.map(({ x, rate }) => ({ x, y: rate }));
  // The incidents are those of whole plans, so a night job also has some of the day before.
  const incidents = incidentRanges(props.productionIncidents ?? []).filter(
    ({ start, end }) => start <= span.endAt && end >= span.startAt,
  );
  const hovered = incidents.find(({ incident }) => incident.id === hoveredId);

  function highlightSeries(key: string) {
    const picked = key === selectedKey ? undefined : series.find((each) => each.key === key);

    setSelectedKey(picked?.key);
    props.onSelectPlan?.(picked?.jobProductionPlanId);
  }

  function draw(plot: Plot) {
    const xScale = timeScale(plot, [span.startAt, span.endAt]).clamp(true);
    const yScale = valueScale(plot, cumTons, minWithBlanksAsZero(cumTons));
    const rateScale = valueScale(
      plot,
      rates.map(({ y }) => y),
    );

    return (
      <>
        <ValueAxis plot={plot} scale={yScale} label="Tons" />
        <ValueAxis plot={plot} scale={rateScale} label="Production Rate" side="right" />
        <ChartTimeAxis {...{ plot, xScale, timeZoneId }} pattern="h:mm A" label="Time" />

        <Line xScale={xScale} yScale={rateScale} points={rates} color={RATE.color} width={1.5} isDashed />
        {series.map(({ key, points, color }) => (
          <g key={key} opacity={selected && key !== selected.key ? 0.2 : 1}>
            <Line {...{ xScale, yScale, points, color }} />
            <Dots {...{ xScale, yScale, color }} points={points.slice(-1)} />
          </g>
        ))}

        {incidents.map(({ incident, start }) => (
          <IncidentBand
            key={incident.id}
            plot={plot}
            color={INCIDENTS.color}
            x={xScale(start)}
            width={
              xScale(addMinutes(start, incident.durationMinutes ?? 0)) - xScale(start) ||
              WIDTH_WITHOUT_DURATION
            }
            lines={siteIncidentLines(incident)}
            onHover={(isHovered) => setHoveredId(isHovered ? incident.id : undefined)}
          />
        ))}
        {hovered && (
          <ChartTooltip plot={plot} x={xScale(hovered.start)} lines={siteIncidentLines(hovered.incident)} />
        )}
      </>
    );
  }

  return (
    <div>
      <dl className="mb-3 flex flex-wrap gap-x-8 gap-y-2">
        <Tons label="On plan" value={onPlan} />
        <Tons label="Off plan" value={offPlan} />
        {selected && <Tons label={selected.label} value={selected.tons} />}
      </dl>
      <Chart label="Production over the day" hasRightAxis>
        {draw}
      </Chart>
      <ChartLegend
        items={series}
        isOn={(key) => !selected || key === selected.key}
        onPick={highlightSeries}
      />
      <ChartLegend items={incidents.length > 0 ? [RATE, INCIDENTS] : [RATE]} />
    </div>
  );
});

function Tons({ label, value }: { label: string; value: number }) {
  return (
    <div>
      <dt className="text-xs text-ink-subtle">{label}</dt>
      <dd className="text-base font-semibold tabular-nums">{formatNumber(value, { precision: 0 })} tons</dd>
    </div>
  );
}
