import { RangeProduction } from '@features/driver-movement/range-production/range-production';
import { paletteColor } from '@lib/colors/palette';
import { addMinutes } from '@lib/dates/instant';
import { sumBy } from '@lib/numbers/statistics';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { ChartTimeAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend, type LegendItem } from '@ui/charts/chart-legend';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { Line } from '@ui/charts/marks';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { nearest, timeScale, valueScale } from '@ui/charts/scales';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { MonitorProps } from '../plan-monitor';
import { countSteps } from '../production/count-steps';
import type { Cycle } from './observed-cycles';

const BAR_WIDTH = 6;

const PARTS = [
  { key: 'materialSiteMinutes', label: 'At the material site', color: 'indigo' },
  { key: 'loadedMinutes', label: 'Driving loaded', color: 'grey' },
  { key: 'jobSiteMinutes', label: 'At the job site', color: 'teal' },
  { key: 'returnMinutes', label: 'Driving back', color: 'grey-light' },
] as const satisfies LegendItem[];

const QUEUES = [
  { key: 'calculatedMaterialSiteWaitingSegments', label: 'Trucks waiting to load', color: 'pink' },
  { key: 'calculatedJobSiteWaitingSegments', label: 'Trucks waiting at the job', color: 'orange' },
] as const satisfies LegendItem[];

const minutesOf = (cycle: Cycle, parts: number = PARTS.length) =>
  sumBy(PARTS.slice(0, parts), ({ key }) => cycle[key]);

/** Draws the minutes of each cycle, split by activity. Lines show how many trucks were waiting at each time. */
export const CycleChart = observer(function CycleChart({ monitor, plan }: MonitorProps) {
  const [picked, setPicked] = useState<Cycle>();
  const [pointed, setPointed] = useState<Cycle>();
  const cycles = plan.driverMovementObservation?.cycles ?? [];
  if (cycles.length === 0) return <EmptyState isCompact title="No cycles have been tracked yet" />;

  const { zone } = plan;
  const queues = QUEUES.map(({ key, color }) => {
    const waits = plan.transactions.flatMap((ticket) => ticket[key]);
    return {
      color,
      points: countSteps(
        waits.map((wait) => ({ startAt: new Date(wait.start_at), endAt: new Date(wait.end_at) })),
      ),
    };
  });
  const steps = queues.flatMap(({ points }) => points);

  const ticket = plan.transactions.find(({ id }) => id === pointed?.ticketId);
  const lines = pointed
    ? [
        `${plan.brokerShifts.find(({ id }) => id === pointed.shiftId)?.label ?? 'Cycle'} ${ticket?.ticketNumber ?? ''}`,
        ...PARTS.map(({ key, label }) => `${label}: ${Math.round(pointed[key])} min`),
      ]
    : [];

  function draw(plot: Plot) {
    const xScale = timeScale(plot, [...cycles.map(({ endAt }) => endAt), ...steps.map(({ x }) => x)]);
    const yScale = valueScale(
      plot,
      cycles.map((cycle) => minutesOf(cycle)),
    );
    const countScale = valueScale(plot, [5, ...steps.map(({ y }) => y)]);

    return (
      <>
        <ValueAxis plot={plot} scale={yScale} label="minutes" />
        <ValueAxis plot={plot} scale={countScale} label="trucks waiting" side="right" />
        <ChartTimeAxis {...{ plot, xScale }} timeZoneId={zone} pattern="h:mm A" />
        {PARTS.map(({ key, color }, index) => (
          <path
            key={key}
            d={cycles
              .map(
                (cycle) =>
                  `M${xScale(cycle.endAt)},${yScale(minutesOf(cycle, index))}V${yScale(minutesOf(cycle, index + 1))}`,
              )
              .join('')}
            stroke={paletteColor(color)}
            strokeWidth={BAR_WIDTH}
          />
        ))}
        {picked && (
          <path
            d={`M${xScale(picked.endAt)},${yScale(0)}V${yScale(minutesOf(picked))}`}
            stroke={paletteColor('blue')}
            strokeOpacity={0.3}
            strokeWidth={3 * BAR_WIDTH}
          />
        )}
        {queues.map((queue) => (
          <Line key={queue.color} {...queue} xScale={xScale} yScale={countScale} width={1} />
        ))}
        <PointerLayer
          plot={plot}
          label="Cycle"
          stops={cycles.map(({ endAt }) => xScale(endAt))}
          index={pointed ? cycles.indexOf(pointed) : -1}
          valueText={lines.join(', ')}
          onMove={(x) => setPointed(nearest(cycles, xScale.invert(x), ({ endAt }) => endAt))}
          onLeave={() => setPointed(undefined)}
          onPick={() => setPicked(pointed === picked ? undefined : pointed)}
        />
        {pointed && <ChartTooltip plot={plot} x={xScale(pointed.endAt)} lines={lines} />}
      </>
    );
  }

  return (
    <div>
      <Chart label="Truck cycles" height={280} hasRightAxis>
        {draw}
      </Chart>
      <ChartLegend items={[...PARTS, ...QUEUES]} />
      {picked ? (
        <PickedCycle {...{ monitor, plan }} cycle={picked} />
      ) : (
        <p className="text-center text-xs text-ink-subtle">Pick a cycle to see what was produced in it.</p>
      )}
    </div>
  );
});

const PickedCycle = observer(function PickedCycle({ monitor, plan, cycle }: MonitorProps & { cycle: Cycle }) {
  const formatRange = useFormatRange();
  const shift = plan.brokerShifts.find(({ id }) => id === cycle.shiftId);
  const range = { startAt: addMinutes(cycle.endAt, -minutesOf(cycle)), endAt: cycle.endAt };
  const refresh = () => monitor.refreshTask.start(false);

  return (
    <section aria-label="Picked cycle" className="mt-2 grid grid-cols-1 gap-2 rounded-control bg-sunken p-3">
      <p className="font-medium">
        {shift?.label} · {formatRange(range.startAt, range.endAt, { timeZone: plan.zone })}
      </p>
      <RangeProduction
        {...{ range, plan }}
        loads={plan.transactions}
        shiftId={cycle.shiftId}
        driverId={shift?.sellerOperationsContactId}
        timeZoneId={plan.zone}
        afterSaveIncident={refresh}
      />
    </section>
  );
});
