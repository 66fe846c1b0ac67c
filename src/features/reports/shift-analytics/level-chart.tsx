import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { metrics } from '@records/summaries/metrics';
import { figureIn, type SummaryRow, type SummaryTable } from '@records/summaries/summary-table';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { Card, CardBody } from '@ui/cards/card';
import { BarChart } from '@ui/charts/bar-chart';
import { useState } from 'react';
import { isCalendarLevel, isLevel, labelIn, LEVELS } from './levels';

/** The chart needs the sum of the rows below the first level. */
const SUMMABLE_METRICS = ['shift_count', 'hours_sum', 'tons_sum'] as const;
const MAX_BARS = 12;

/**
 * Draws one figure for each value of the first level. Days, weeks and months keep their order. Otherwise the largest figure comes
 * first.
 */
export function LevelChart({ table }: { table: SummaryTable }) {
  const [metric, setMetric] = useState<(typeof SUMMABLE_METRICS)[number]>('shift_count');
  const { label, format } = metrics[metric];

  const [first, second] = table.levels.filter(isLevel);
  const isWithinYears = first === 'year' && (second === 'month' || second === 'week');
  const level = isWithinYears ? second : first;
  if (!level) return null;

  const yearOf = (row: SummaryRow) => (isWithinYears ? String(row.year) : null);
  const groups = groupToMap(table.rows, (row) => JSON.stringify([yearOf(row), row[level]]));
  const all = [...groups.values()].map((rows) => {
    const [row] = rows;
    const name = level === 'date' ? formatDay(String(row.date), 'MMM D') : labelIn(row, level);

    return {
      year: yearOf(row),
      key: row[level],
      name: joinPresent([name, yearOf(row)], ', '),
      value: sumBy(rows, (each) => figureIn(each, metric)),
    };
  });
  if (all.length < 2) return null;

  const bars = isCalendarLevel(level)
    ? sortBy(all, 'year', 'key')
    : sortByDescending(all, 'value').slice(0, MAX_BARS);

  return (
    <Card
      title={`${label} by ${LEVELS[level]}`}
      subtitle={bars.length < all.length && `The largest ${bars.length} of ${all.length}`}
      actions={
        <BtnGrp
          aria-label="Charted figure"
          size="sm"
          options={SUMMABLE_METRICS.map((value) => ({ value, label: metrics[value].label }))}
          selected={metric}
          onSelect={setMetric}
        />
      }
    >
      <CardBody>
        <BarChart
          items={bars}
          nameOf={({ name }) => name}
          xLabel={LEVELS[level]}
          yLabel={label.toLowerCase()}
          series={[{ label, color: 'blue', value: ({ value }) => value }]}
          format={format}
        />
      </CardBody>
    </Card>
  );
}
