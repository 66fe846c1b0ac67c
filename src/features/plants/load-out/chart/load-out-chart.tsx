import { useService } from '@core/services/use-service';
import { timeOf } from '@lib/dates/time-of-day';
import { formatJobName } from '@lib/labels/job-labels';
import { formatKey } from '@lib/labels/key-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { DRAFT_STATUSES } from '@records/plans/status/plan-statuses';
import { setbackOf } from '@records/plans/status/setback-of';
import { ChartTimeAxis } from '@ui/charts/axes';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { nearest, timeScale } from '@ui/charts/scales';
import { useMeasure } from '@ui/layout/use-measure';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { LoadOut, LoadOutJob } from '../load-out';
import { PlantViewSettings } from '../plant-view-settings';
import {
  asphaltProductionWindows,
  costCodePartitions,
  intervalsOf,
  minutesPerTruck,
  type Period,
  type Pressure,
  rowTop,
  shippedBefore,
  siloCount,
  siloPressure,
  truckPressure,
} from './load-out-layout';

interface Props {
  loadOut: LoadOut;
  jobs: readonly LoadOutJob[];
  /** The hours from the left to the right end of the chart. */
  span: Period;
}

const LOWEST_TOP_RATE = 600;
const BAR_HEIGHT = 24;
const JOB_HEIGHT = 74;
const SIDE = 20;
const AXIS_HEIGHT = 30;
const TOP_AXIS_HEIGHT = 24;

/**
 * A chart of a plant's day. Each job has a row with its materials and loads. Below them, two rows show how busy the plant is with
 * trucks and with mixes.
 */
export const LoadOutChart = observer(function LoadOutChart({ loadOut, jobs, span }: Props) {
  const [ref, measured] = useMeasure((element) => element.clientWidth);
  const [shipped, setShipped] = useState<string>();
  const settings = useService(PlantViewSettings);
  const width = measured || 640;

  if (jobs.length === 0) return <EmptyState isCompact title="No plan loads here on this day" />;

  const { timeZoneId } = loadOut;
  const siteId = loadOut.props.site.id;
  // The last job leaves space for the heading of the row below it.
  const jobRows = jobs.map((job, index) => ({
    job,
    height: JOB_HEIGHT,
    padding: index === jobs.length - 1 ? 22 : 8,
  }));
  const truckRow = { height: 16, padding: 22 };
  const siloRow = { height: 16, padding: 22 };
  const rows = [...jobRows, truckRow, siloRow];
  const svgHeight = rows.reduce((sum, row) => sum + row.height + row.padding, AXIS_HEIGHT);
  const stack = { svgHeight, rows, padding: { bottom: AXIS_HEIGHT } };

  const plot = { width: Math.max(width - 2 * SIDE, 0), height: svgHeight - AXIS_HEIGHT };
  const xScale = timeScale(plot, [span.startAt, span.endAt]).clamp(true);
  const cellOf = (slice: Period) => ({
    x: xScale(slice.startAt),
    width: xScale(slice.endAt) - xScale(slice.startAt),
  });

  const departures = loadOut
    .loads('plannedMaterialTransactions')
    .filter((load) => load.start_site_type === 'MaterialSite');
  const windows = asphaltProductionWindows(
    departures.map(({ at, material_type_id: id }) => ({ at, materialType: loadOut.typeOf(id) })),
    {
      preBufferMinutes: settings.siloPressurePreBufferMinutes,
      postBufferMinutes: settings.siloPressurePostBufferMinutes,
    },
  );

  return (
    <figure ref={ref} aria-label="Load-out over the day" className="min-w-0">
      <svg
        viewBox={`0 ${-TOP_AXIS_HEIGHT} ${width} ${svgHeight + TOP_AXIS_HEIGHT}`}
        style={{ maxWidth: width }}
        className="block w-full text-[11px] tabular-nums select-none"
      >
        <g transform={`translate(${SIDE} 0)`}>
          {/* The times stand above the jobs too, because the chart can be longer than the screen. */}
          <g transform={`translate(0 ${-TOP_AXIS_HEIGHT})`}>
            <ChartTimeAxis {...{ xScale, timeZoneId }} plot={{ ...plot, height: 0 }} />
          </g>
          <ChartTimeAxis {...{ plot, xScale, timeZoneId }} hasGrid />
          {jobRows.map((row) => (
            <JobRow
              key={row.job.plan.id}
              {...{ loadOut, siteId, span, xScale }}
              width={plot.width}
              job={row.job}
              top={rowTop(stack, row)}
              onShow={setShipped}
            />
          ))}

          <PressureRow
            label="Minutes for each truck"
            top={rowTop(stack, truckRow)}
            height={truckRow.height}
            cells={intervalsOf(span, settings.truckFrequencyTimeWindow).map((slice) => {
              const frequency = minutesPerTruck(departures, slice);

              return {
                ...cellOf(slice),
                text: frequency === undefined ? '' : formatNumber(frequency, { precision: 0 }),
                pressure: truckPressure(frequency ?? 0, settings.truckFrequencyThreshold),
              };
            })}
          />
          <PressureRow
            label="Mixes in silos"
            top={rowTop(stack, siloRow)}
            height={siloRow.height}
            cells={intervalsOf(span, settings.siloPressureTimeWindow).map((slice) => {
              const count = siloCount(windows, slice);

              return { ...cellOf(slice), text: String(count), pressure: siloPressure(count) };
            })}
          />
        </g>
      </svg>
      <figcaption aria-live="polite" className="min-h-5 px-3 text-xs text-ink-muted">
        {shipped}
      </figcaption>
    </figure>
  );
});

interface JobRowProps {
  loadOut: LoadOut;
  job: LoadOutJob;
  siteId: string;
  span: Period;
  top: number;
  width: number;
  xScale: (time: Date) => number;
  onShow: (text: string | undefined) => void;
}

/**
 * Shows a job's segments at this plant, and a mark for each load that was hauled. A faster segment is higher. Below them, a bar
 * joins segments with the same cost code.
 */
const JobRow = observer(function JobRow(props: JobRowProps) {
  const { loadOut, job, siteId, span, top, width: rowWidth, xScale, onShow } = props;
  const { plan, concept } = job;
  const [shippedIndex, setShippedIndex] = useState(-1);
  const name = formatJobName(plan);
  const ticketCodes = loadOut.ticketCostCodesOf(plan);
  const facts = compact([
    // The plant should not mix for a plan that is on hold, or that nobody has approved yet.
    setbackOf(plan),
    DRAFT_STATUSES.has(plan.status) && formatKey(plan.status),
    ticketCodes.length > 0 && `Tickets on ${ticketCodes.join(', ')}`,
    plan.contractorName,
    plan.calculatedMiles ? `${formatNumber(plan.calculatedMiles, { precision: 1 })} miles` : null,
  ]).map((fact) => ` · ${fact}`);
  const fittingFacts = facts.filter(
    (_, index) => rowWidth > (name + facts.slice(0, index + 1).join('')).length * 6,
  );
  const segments = concept.segments.filter(({ segment }) => segment.materialSiteId === siteId);
  const topRate = Math.max(LOWEST_TOP_RATE, ...segments.map((each) => each.quantityPerHour ?? 0));
  const loads = loadOut.loadsOf(job, 'actualMaterialTransactions');
  const loadPlaces = loads.map(({ at }) => xScale(new Date(at)));
  const partitions = costCodePartitions(
    concept.segments.map((stretch) => ({ ...stretch, costCode: stretch.segment.costCode })),
  );

  function show(index: number) {
    setShippedIndex(index);
    onShow(index < 0 ? undefined : totalsAt(index));
  }

  function totalsAt(index: number): string {
    const load = loads[index];
    const totals = shippedBefore(loads, index).map(
      ({ materialTypeId, loads: count, tons }) =>
        `${loadOut.typeOf(materialTypeId)?.shortNameForPlantView ?? 'Other material'}: ${formatNumber(tons, { precision: 1 })} tons, ${countOf(count, 'load')}`,
    );

    return [name, load && timeOf(load.at, loadOut.timeZoneId), ...totals].join(' · ');
  }

  return (
    <g transform={`translate(0 ${top})`}>
      <text y={11} className="fill-ink font-medium">
        {name}
        <tspan className="fill-ink-muted font-normal">{fittingFacts}</tspan>
      </text>
      {segments.map(({ segment, startTime, endTime, quantityPerHour }) => {
        if (!startTime || !endTime || endTime <= span.startAt || startTime >= span.endAt) return null;

        const [x, end] = [xScale(startTime), xScale(endTime)];
        const [width, height] = [Math.max(end - x - 1, 1), ((quantityPerHour ?? 0) / topRate) * BAR_HEIGHT];
        const tons = `${formatNumber(segment.quantity, { precision: 0 })} tons`;
        const material = `${segment.materialType?.shortNameForPlantView ?? 'Material'} · ${tons}`;
        const label = `${material} · ${formatNumber(quantityPerHour, { precision: 0 })}/h`;
        const fittingLabel = [label, material, tons].find((text) => end - x > text.length * 5.6);

        return (
          <g key={segment.id}>
            <title>{label}</title>
            <g className={segment.startSiteKind === 'job_site' ? 'fill-[var(--purple)]' : 'fill-accent'}>
              <rect {...{ x, width }} y={18} height={BAR_HEIGHT} rx={2} opacity={0.15} />
              <rect {...{ x, width, height }} y={18 + BAR_HEIGHT - height} rx={1} opacity={0.55} />
            </g>
            {fittingLabel && (
              <text x={x + 3} y={32} className="fill-ink">
                {fittingLabel}
              </text>
            )}
          </g>
        );
      })}
      {loads.map((load, index) => {
        const at = new Date(load.at);
        if (at < span.startAt || at > span.endAt) return null;

        return (
          <rect
            key={index}
            x={xScale(at) - 2}
            y={48}
            width={4}
            height={10}
            className={index === shippedIndex ? 'fill-ink' : 'fill-success'}
          />
        );
      })}
      {partitions.map((run, index) => {
        const [startTime, endTime] = [run[0]?.startTime, run.at(-1)?.endTime];
        const code = run[0]?.costCode?.code;
        if (!code || !startTime || !endTime || endTime <= span.startAt || startTime >= span.endAt)
          return null;

        const [x1, x2] = [xScale(startTime) + 1, xScale(endTime) - 1];
        return (
          <g key={index}>
            <title>Cost code {code}</title>
            <line {...{ x1, x2 }} y1={62} y2={62} className="stroke-ink-subtle" />
            <text x={x1} y={72} className="fill-ink-muted">
              {code}
            </text>
          </g>
        );
      })}
      {loads.length > 0 && (
        <PointerLayer
          plot={{ width: rowWidth, height: 60 }}
          label={`Loads shipped to ${name}`}
          stops={loadPlaces}
          index={shippedIndex}
          valueText={shippedIndex < 0 ? undefined : totalsAt(shippedIndex)}
          onMove={(x) => show(loadPlaces.lastIndexOf(nearest(loadPlaces, x, (place) => place) ?? 0))}
          onLeave={() => show(-1)}
        />
      )}
    </g>
  );
});

interface PressureRowProps {
  label: string;
  top: number;
  height: number;
  cells: readonly { x: number; width: number; text: string; pressure: Pressure }[];
}

function PressureRow({ label, top, height, cells }: PressureRowProps) {
  return (
    <g transform={`translate(0 ${top})`}>
      <text y={-5} className="fill-ink-muted">
        {label}
      </text>
      {cells.map(({ x, width, text, pressure }) => (
        <g key={x}>
          <rect x={x} width={Math.max(width - 1, 0)} height={height} fill={colorOf(pressure)} />
          {width > 18 && (
            <text x={x + width / 2} y={12} textAnchor="middle" className="fill-ink">
              {text}
            </text>
          )}
        </g>
      ))}
    </g>
  );
}

function colorOf({ isWarning, position }: Pressure): string {
  const strength = Math.round(Math.min(Math.max(position, 0), 1) * 80);

  return `color-mix(in srgb, var(--${isWarning ? 'red' : 'blue'}) ${strength}%, transparent)`;
}
