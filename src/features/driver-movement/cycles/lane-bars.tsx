import { paletteColor } from '@lib/colors/palette';
import { sortByDescending } from '@lib/lists/sort-by';
import { sum } from '@lib/numbers/statistics';
import { Card, CardBody } from '@ui/cards/card';
import { ChartLegend, type LegendItem } from '@ui/charts/chart-legend';
import { averagesOf, type CycleGroup } from './lanes';

const MOST_LANES = 8;

const PARTS: LegendItem[] = [
  { key: 'origin', label: 'At the origin', color: 'purple' },
  { key: 'loaded', label: 'Loaded', color: 'blue' },
  { key: 'destination', label: 'At the destination', color: 'green' },
  { key: 'empty', label: 'Empty', color: 'grey' },
];

/** Shows how the minutes of a cycle are spent, for the busiest lanes side by side. */
export function LaneBars({ lanes }: { lanes: readonly CycleGroup[] }) {
  const bars = sortByDescending(lanes, ({ validCycles }) => validCycles.length)
    .slice(0, MOST_LANES)
    .map((lane) => {
      const { originMinutes, loaded, destinationMinutes, unloaded } = averagesOf(lane);
      const parts = [originMinutes, loaded?.minutes, destinationMinutes, unloaded?.minutes];

      return { lane, minutes: parts.map((minutes) => Math.round(minutes ?? 0)) };
    });
  const longest = Math.max(1, ...bars.map(({ minutes }) => sum(minutes)));

  return (
    <Card
      title="Minutes of the Average Cycle"
      subtitle={lanes.length > MOST_LANES ? `The ${MOST_LANES} busiest lanes` : undefined}
    >
      <CardBody>
        <ul className="mb-3 grid grid-cols-1 gap-2">
          {bars.map(({ lane, minutes }) => (
            <li
              key={lane.key}
              className="grid grid-cols-1 items-center gap-x-4 gap-y-1 md:grid-cols-[2fr_3fr]"
            >
              <span className="wrap-anywhere">{lane.label}</span>
              <span className="flex items-center gap-px text-xs tabular-nums [print-color-adjust:exact]">
                {PARTS.map(({ key, label, color }, index) => (
                  <span
                    key={key}
                    title={`${label}: ${minutes[index] ?? 0} min`}
                    className="overflow-hidden rounded-xs text-center leading-6"
                    style={{
                      width: `${(85 * (minutes[index] ?? 0)) / longest}%`,
                      background: `color-mix(in srgb, ${paletteColor(color)} 30%, transparent)`,
                    }}
                  >
                    {minutes[index]}
                  </span>
                ))}
                <span className="pl-2 font-medium">{sum(minutes)}</span>
              </span>
            </li>
          ))}
        </ul>
        <ChartLegend items={PARTS} />
      </CardBody>
    </Card>
  );
}
