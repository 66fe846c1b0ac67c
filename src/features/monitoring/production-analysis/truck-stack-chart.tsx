import type { RecordOf } from '@core/store/record-types';
import type { TimeRange } from '@features/driver-movement/tracks/track';
import { paletteColor } from '@lib/colors/palette';
import { formatInZone } from '@lib/dates/format-in-zone';
import { timeOf } from '@lib/dates/time-of-day';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { TRUCK_STATES, type TruckStateEntry } from '@records/truck-states/truck-state-log';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { ChartTimeAxis } from '@ui/charts/axes';
import { Chart } from '@ui/charts/chart';
import { ChartLegend } from '@ui/charts/chart-legend';
import { Band, ChartBarRow } from '@ui/charts/marks';
import { timeScale } from '@ui/charts/scales';
import { scaleQuantile } from 'd3-scale';
import { observer } from 'mobx-react-lite';
import { useId, useState } from 'react';
import type { AnalysedTruck, DayAnalysis } from './day-analysis';
import { TimeBrush } from './time-brush';

const ROW = 22;
const SHADES = Array.from({ length: 25 }, (_, index) => index / 10);
const LEGEND = uniq(Object.values(TRUCK_STATES).map(({ color }) => color)).map((color) => ({
  key: color,
  color,
  label: Object.values(TRUCK_STATES)
    .filter((state) => state.color === color)
    .map(({ stateLabel }) => stateLabel)
    .join(', '),
}));

const isWait = ({ name }: TruckStateEntry) => name.startsWith('wait');

/**
 * Returns a function that says how much darker to draw a wait. The longer a wait is among the truck's waits, the darker it is.
 */
export function shadesOf(stateLog: readonly TruckStateEntry[]): (state: TruckStateEntry) => number {
  const durations = uniq(stateLog.filter(isWait).map(({ duration }) => duration));
  const shade = scaleQuantile(durations, SHADES);

  return (state) => (isWait(state) ? 1 - 0.7 ** shade(state.duration) : 0);
}

interface Props {
  plan: RecordOf<'job-production-plan'>;
  day: DayAnalysis;
  span: NonNullable<DayAnalysis['span']>;
  onPick: (truck: AnalysedTruck) => void;
}

/** Shows what each truck did over the day, and when each load was made and delivered. */
export const TruckStackChart = observer(function TruckStackChart({ plan, day, span, onPick }: Props) {
  const [includesPadding, setIncludesPadding] = useState(true);
  const [selected, setSelected] = useState<TimeRange | null>(null);
  const clipId = useId();
  const zone = zoneOf(plan);
  const time = (at: Date) => timeOf(at, zone);

  const whole = { startAt: span.start, endAt: includesPadding ? span.endWithPadding : span.productionEndAt };
  const range = selected && selected.endAt > selected.startAt ? selected : whole;
  const sites = [...day.materialSites, day.jobSite];

  function toggleZoom() {
    setSelected(null);
    setIncludesPadding(!includesPadding);
  }

  return (
    <>
      <div className="flex justify-end">
        <Btn size="sm" onClick={toggleZoom}>
          {includesPadding ? 'Zoom to Production' : 'Show Time Cards'}
        </Btn>
      </div>
      <Chart label="Trucks over the day" height={68 + ROW * (day.trucks.length + sites.length)}>
        {(plot) => {
          const xScale = timeScale(plot, [range.startAt, range.endAt]);

          return (
            <>
              <ChartTimeAxis {...{ plot, xScale }} timeZoneId={zone} />
              <clipPath id={clipId}>
                <rect {...plot} />
              </clipPath>
              {day.trucks.map((truck, index) => {
                const shadeOf = shadesOf(truck.stateLog);

                return (
                  <ChartBarRow key={truck.shift.id} height={ROW} barSequenceFromTop={index + 1}>
                    <text x={-8} y={11} textAnchor="end" className="fill-ink-subtle">
                      {index + 1}
                    </text>
                    <g clipPath={`url(#${clipId})`} className="cursor-pointer" onClick={() => onPick(truck)}>
                      {truck.stateLog.map((state) => {
                        const bar = {
                          x: xScale(state.startAt),
                          width: Math.max(0, xScale(state.endAt) - xScale(state.startAt)),
                          height: ROW / 1.6,
                        };
                        const lines = compact([
                          `${time(state.startAt)} - ${time(state.endAt)} (${Math.round(state.duration)} mins)`,
                          state.stateLabel,
                          state.materialType?.name,
                        ]);

                        return (
                          <g key={`${state.name} ${Number(state.startAt)}`}>
                            <title>{lines.join('\n')}</title>
                            <rect {...bar} fill={paletteColor(state.color)} />
                            <rect {...bar} fill="black" fillOpacity={shadeOf(state)} />
                          </g>
                        );
                      })}
                    </g>
                  </ChartBarRow>
                );
              })}
              {sites.map(({ name, visits }, index) => (
                <g key={index} transform={`translate(0 ${(day.trucks.length + index) * ROW + ROW / 2})`}>
                  <title>{name}</title>
                  <text x={-8} dy="0.3em" textAnchor="end" className="fill-ink-subtle">
                    {name.slice(0, 6)}
                  </text>
                  <g>
                    {visits
                      .filter(({ at }) => at >= range.startAt && at <= range.endAt)
                      .map(({ at, materialType }, visit) => (
                        <circle
                          key={visit}
                          cx={xScale(at)}
                          r={6}
                          fill="transparent"
                          strokeWidth={2}
                          stroke={paletteColor('teal')}
                        >
                          <title>
                            {compact([`At ${formatInZone(at, 'HH:mm z', zone)}`, materialType]).join('\n')}
                          </title>
                        </circle>
                      ))}
                  </g>
                </g>
              ))}
            </>
          );
        }}
      </Chart>
      <Chart label="Time shown above" height={104}>
        {(plot) => {
          const xScale = timeScale(plot, [span.start, span.endWithPadding]).clamp(true);

          return (
            <>
              {plan.rundownSegments.stretches.map(({ segment, startTime, endTime }) => (
                <Band
                  key={segment.id}
                  plot={plot}
                  x={xScale(startTime)}
                  width={xScale(endTime) - xScale(startTime)}
                  color={segment.isProductive ? 'green' : 'blue'}
                />
              ))}
              <ChartTimeAxis {...{ plot, xScale }} timeZoneId={zone} label="Time" />
              <TimeBrush {...{ plot, xScale, range }} formatTime={time} onChange={setSelected} />
            </>
          );
        }}
      </Chart>
      <ChartLegend items={LEGEND} />
      <p className="text-center text-xs text-ink-subtle">The longer a wait, the darker it is.</p>
    </>
  );
});
