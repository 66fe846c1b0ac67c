import type { ColorName } from '@lib/colors/palette';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatNumber } from '@lib/numbers/format-number';
import { columnLetters } from '@lib/numbers/number-texts';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { BarChart } from '@ui/charts/bar-chart';
import { DataTable } from '@ui/tables/data-table';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { AGG_LEVELS, weekdayName, WINDOWS } from './choices';
import { compareSeasons, countedPeriods, type SeasonRow } from './results';
import type { Statistic, Trimora } from './trimora';

const SERIES_COLORS: readonly ColorName[] = ['blue', 'orange', 'green', 'purple', 'teal', 'pink'];

const labelIn = (options: readonly { value: string; label: string }[], value: string | null | undefined) =>
  options.find((option) => option.value === value)?.label;

const spanOf = ({ dateMin, dateMax }: Statistic) =>
  dateMin?.endsWith('-01-01') && dateMax === `${dateMin.slice(0, 4)}-12-31`
    ? dateMin.slice(0, 4)
    : `${formatDay(dateMin, 'll')} to ${formatDay(dateMax, 'll')}`;

/** Lists the selected statistics with their parameters, and compares their results side by side. */
export const Comparison = observer(function Comparison({ trimora }: { trimora: Trimora }) {
  // The oldest statistic is A. So a new one does not change the letters of the others.
  const compared = trimora.statistics.map((statistic, index, { length }) => {
    const letter = columnLetters(length - index);
    return { statistic, name: `${letter}: ${spanOf(statistic)}`, periods: countedPeriods(statistic.results) };
  });
  const rows = compareSeasons(compared.map(({ periods }) => periods));

  return (
    <>
      <Card title="Trimoras">
        <ul className="divide-y">
          {compared.map(({ statistic, name, periods }) => (
            <li key={statistic.id} className="flex flex-wrap items-center gap-x-4 gap-y-1 px-gutter py-2.5">
              <div className="min-w-0 flex-1 basis-56">
                <p className="font-medium">{name}</p>
                <div className="text-xs text-ink-muted">
                  <Facts of={factsOf(statistic)} />
                </div>
              </div>
              <p className="tabular-nums">
                {`${formatNumber(sumBy(periods, 'workable'))} of ${formatNumber(sumBy(periods, 'windows'))} workable`}
              </p>
              <Btn
                size="sm"
                variant="ghost"
                icon="times"
                aria-label={`Remove ${name}`}
                onClick={() => trimora.removeStatistic(statistic)}
              />
            </li>
          ))}
        </ul>
      </Card>
      {rows.length > 0 && (
        <>
          <Card title="Workable Windows">
            <CardBody>
              <BarChart
                items={rows}
                nameOf={({ name }) => name}
                xLabel="Period"
                yLabel="windows"
                series={compared.map(({ name }, index) => ({
                  label: name,
                  color: SERIES_COLORS[index % SERIES_COLORS.length] ?? 'blue',
                  value: ({ workable }: SeasonRow) => workable[index],
                }))}
              />
            </CardBody>
          </Card>
          <DataTable
            title="By Period"
            isExportable
            rows={rows}
            rowKey={({ season }) => season}
            columns={[
              { header: 'Period', value: ({ name }) => name },
              ...compared.map(({ statistic, name }, index) => ({
                key: statistic.id,
                header: name,
                type: 'number' as const,
                value: ({ workable }: SeasonRow) => workable[index],
                total: 'sum' as const,
              })),
            ]}
          />
        </>
      )}
    </>
  );
});

function factsOf(statistic: Statistic) {
  const { latitude, longitude, hourMinimumTempF, hourMaximumPrecipIn, windowMinimumPavingHourPct } =
    statistic;

  return [
    `${formatNumber(latitude, { precision: 2 })}, ${formatNumber(longitude, { precision: 2 })}`,
    `at least ${formatNumber(hourMinimumTempF)} °F`,
    `at most ${formatNumber(hourMaximumPrecipIn, { precision: 2 })} in`,
    `${formatNumber(windowMinimumPavingHourPct, { format: '0%' })} of the hours`,
    labelIn(WINDOWS, statistic.window),
    joinPresent(['by', labelIn(AGG_LEVELS, statistic.aggLevel)?.toLowerCase()]),
    statistic.workDays.map((day) => weekdayName(Number(day))).join(' '),
  ];
}
