import type { RecordOf } from '@core/store/record-types';
import { encloses, type TimeRange } from '@features/driver-movement/tracks/track';
import { paletteColor } from '@lib/colors/palette';
import { earliest, latest } from '@lib/dates/compare-dates';
import { addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import { safeDivide } from '@lib/numbers/arithmetic';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { ChartTimeAxis } from '@ui/charts/axes';
import { Chart } from '@ui/charts/chart';
import { timeScale } from '@ui/charts/scales';
import { observer } from 'mobx-react-lite';
import { type DayAnalysis, loadsOf } from './day-analysis';
import { TimeBrush } from './time-brush';

const SPAN_MINUTES = 60;
const UNENDED_MINUTES = 10;

interface Props {
  plan: RecordOf<'job-production-plan'>;
  day: DayAnalysis;
  span: TimeRange;
  /** The selected time. Without one, this is the first hour. */
  selected?: TimeRange;
  onSelect: (range: TimeRange) => void;
}

/**
 * Shows the plan's segments and incidents along the day. If the user clicks one or drags across a range, it shows what was
 * produced in that time.
 */
export const SegmentTimeline = observer(function SegmentTimeline({ plan, day, span, ...props }: Props) {
  const formatInPlace = useFormatInPlace();
  const first = { startAt: span.startAt, endAt: addMinutes(span.startAt, SPAN_MINUTES) };
  const { selected = first, onSelect } = props;
  const zone = zoneOf(plan);
  const time = (at: Date) => formatInPlace(at, 'h:mm A', zone);

  const minutes = wholeMinutesBetween(selected.startAt, selected.endAt);
  const tons = sumBy(
    loadsOf(plan).filter(({ transactionAt }) => encloses(selected, transactionAt)),
    'tons',
  );

  // Cuts off the part of a bar that lies outside the timeline.
  const clipped = (startAt: Date, endAt: Date): TimeRange => ({
    startAt: latest([startAt, span.startAt]) ?? startAt,
    endAt: earliest([endAt, span.endAt]) ?? endAt,
  });
  const bars = [
    ...day.incidents.flatMap(({ id, startAt, endAt, durationMinutes }) =>
      startAt
        ? {
            key: `incident-${id}`,
            label: `Incident at ${time(startAt)}`,
            row: 0,
            fill: paletteColor('orange'),
            drawn: clipped(startAt, endAt ?? addMinutes(startAt, UNENDED_MINUTES)),
            picks: clipped(startAt, addMinutes(startAt, durationMinutes ?? UNENDED_MINUTES)),
          }
        : [],
    ),
    ...plan.rundownSegments.stretches.map(({ segment, startTime, endTime }, index) => ({
      key: `segment-${segment.id}`,
      label: `Segment ${index + 1}`,
      row: 1,
      fill: paletteColor(segment.isProductive ? 'green' : 'yellow-dark'),
      drawn: clipped(startTime, endTime),
      picks: clipped(startTime, endTime),
    })),
  ].filter(({ drawn }) => drawn.endAt > drawn.startAt);

  return (
    <>
      <Chart label="Segments and incidents" height={130}>
        {(plot) => {
          const xScale = timeScale(plot, [span.startAt, span.endAt]).clamp(true);
          const band = plot.height / 2;

          return (
            <>
              <ChartTimeAxis {...{ plot, xScale }} timeZoneId={zone} pattern="h:mm A" />
              <TimeBrush
                {...{ plot, xScale }}
                range={selected}
                formatTime={time}
                onChange={(range) => onSelect(range ?? span)}
              />
              {bars.map(({ key, label, row, fill, drawn, picks }) => (
                <rect
                  key={key}
                  // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- an SVG has no buttons
                  role="button"
                  tabIndex={0}
                  aria-label={label}
                  x={xScale(drawn.startAt)}
                  width={xScale(drawn.endAt) - xScale(drawn.startAt)}
                  y={row * band + band / 4}
                  height={band / 2}
                  fill={fill}
                  fillOpacity={0.7}
                  className="cursor-pointer"
                  onClick={() => onSelect(picks)}
                  onKeyDown={({ key: pressed }) => pressed === 'Enter' && onSelect(picks)}
                >
                  <title>{label}</title>
                </rect>
              ))}
            </>
          );
        }}
      </Chart>
      <p aria-live="polite" className="text-center tabular-nums">
        {time(selected.startAt)} to {time(selected.endAt)}: <b>{formatNumber(tons, { precision: 1 })} tons</b>
        {minutes > 0 && `, ${formatNumber(safeDivide(tons * 60, minutes), { precision: 0 })} an hour`}
      </p>
    </>
  );
});
