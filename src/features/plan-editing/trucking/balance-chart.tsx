import type { Zone } from '@lib/dates/zone';
import type { MinuteBalance } from '@records/plans/balances/minute-balances';
import { ChartTimeAxis, ValueAxis } from '@ui/charts/axes';
import { Chart } from '@ui/charts/chart';
import { ChartLegend } from '@ui/charts/chart-legend';
import { Line } from '@ui/charts/marks';
import { timeScale, valueScale } from '@ui/charts/scales';

export function BalanceChart({
  minutes,
  timeZoneId,
  supplyLabel = 'Trucks planned',
}: {
  minutes: readonly MinuteBalance[];
  timeZoneId: Zone;
  supplyLabel?: string;
}) {
  const series = [
    { key: 'practicalDemand', label: 'Trucks needed', color: 'orange' },
    { key: 'supply', label: supplyLabel, color: 'blue' },
  ] as const;

  return (
    <div>
      <Chart label={`Trucks needed and ${supplyLabel.toLowerCase()} through the day`} height={200}>
        {(plot) => {
          const xScale = timeScale(
            plot,
            minutes.map(({ at }) => at),
          );
          const yScale = valueScale(
            plot,
            minutes.flatMap(({ practicalDemand, supply }) => [practicalDemand, supply]),
          );

          return (
            <>
              <ValueAxis plot={plot} scale={yScale} label="Trucks" />
              <ChartTimeAxis plot={plot} xScale={xScale} timeZoneId={timeZoneId} pattern="h:mm A" />
              {series.map(({ key, color }) => (
                <Line
                  key={key}
                  points={minutes.map((minute) => ({ x: minute.at, y: minute[key] }))}
                  {...{ xScale, yScale, color }}
                  isDashed={key === 'supply'}
                />
              ))}
            </>
          );
        }}
      </Chart>
      <ChartLegend items={series} />
    </div>
  );
}
