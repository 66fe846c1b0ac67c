import { groupToMap } from '@lib/lists/group-by';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { figureIn, nameIn, type SummaryRow } from '@records/summaries/summary-table';
import { Card, CardBody } from '@ui/cards/card';
import { BarChart } from '@ui/charts/bar-chart';
import { EmptyState } from '@ui/states/empty-state';
import { DataTable } from '@ui/tables/data-table';

const WHOLE = { precision: 0 };
const BASE_MATERIAL = 'material_type_fully_qualified_name_base';

const tonsOf = (row: SummaryRow) => figureIn(row, 'tons_sum') ?? 0;

interface Props {
  rows: readonly SummaryRow[];
}

const hourLabel = (hour: number) => `${hour % 12 || 12} ${hour < 12 ? 'AM' : 'PM'}`;

export function VolumeByHour({ rows }: Props) {
  return (
    <Card title="Tons by Hour">
      <CardBody>
        {rows.length > 0 ? (
          <BarChart
            // The server may send the hours as text, and "10" before "7".
            items={sortBy(rows, 'hour')}
            nameOf={(row) => hourLabel(Number(row.hour))}
            xLabel="Hour"
            yLabel="tons"
            format={WHOLE}
            series={[{ label: 'Tons', color: 'blue', value: tonsOf }]}
          />
        ) : (
          <EmptyState isCompact title="Nothing hauled on this day" />
        )}
      </CardBody>
    </Card>
  );
}

export function InboundTable({ rows }: Props) {
  return (
    <DataTable
      title="Inbound"
      isExportable
      rows={sortByDescending(rows, tonsOf)}
      emptyText="Nothing came in on this day"
      columns={[
        {
          header: 'Material Site',
          value: (row) => nameIn(row, 'material_site'),
          wraps: true,
        },
        {
          header: 'Material',
          value: (row) => nameIn(row, 'material_type'),
          wraps: true,
        },
        { header: 'Tons', type: 'number', format: WHOLE, value: tonsOf, total: 'sum' },
      ]}
    />
  );
}

/** Returns how much of its cell a figure's bar fills. At the largest value, it is half. */
function barShare(value: number, maxValue: number): number {
  return maxValue > 0 ? Math.min(Math.max(value, 0) / (2 * maxValue), 1) : 0;
}

/** Shows a tile for each customer and base material. */
export function OutboundByCustomer({ rows }: Props) {
  const maxValue = Math.max(0, ...rows.map(tonsOf));
  const customers = sortByDescending(
    [...groupToMap(rows, (row) => nameIn(row, 'customer'))],
    ([, ofCustomer]) => sumBy(ofCustomer, tonsOf),
  );

  return (
    <Card title="Outbound by Customer">
      {customers.length === 0 && <EmptyState isCompact title="Nothing went out on this day" />}
      {customers.map(([customer, ofCustomer]) => (
        <CardBody key={customer}>
          <h3 className="mb-2 text-sm font-medium wrap-anywhere">{customer}</h3>
          <ul className="grid grid-cols-2 gap-2 sm:grid-cols-4 lg:grid-cols-6">
            {sortByDescending(ofCustomer, tonsOf).map((row) => (
              <li
                key={nameIn(row, BASE_MATERIAL)}
                className="relative min-w-0 overflow-hidden rounded-control border p-2 text-sm"
              >
                <span
                  aria-hidden
                  className="absolute inset-x-0 bottom-0 bg-accent-soft"
                  style={{ height: `${100 * barShare(tonsOf(row), maxValue)}%` }}
                />
                <span className="relative block truncate text-xs text-ink-muted">
                  {nameIn(row, BASE_MATERIAL) || 'Not set'}
                </span>
                <span className="relative font-semibold tabular-nums">
                  {formatNumber(tonsOf(row), WHOLE)}
                </span>
              </li>
            ))}
          </ul>
        </CardBody>
      ))}
    </Card>
  );
}

/** Shows a row for each site and base material, with a column for each hour. */
export function OutboundBySite({ rows }: Props) {
  const hours = uniq(rows.map((row) => Number(row.hour))).toSorted((a, b) => a - b);
  const groups = groupToMap(rows, (row) => JSON.stringify([row.material_site_id, row[BASE_MATERIAL]]));
  const lines = [...groups.values()];

  return (
    <DataTable
      title="Outbound by Site and Hour"
      isExportable
      size="sm"
      rows={sortByDescending(lines, (line) => sumBy(line, tonsOf))}
      emptyText="Nothing went out on this day"
      columns={[
        {
          header: 'Material Site',
          value: ([row]) => nameIn(row, 'material_site'),
          wraps: true,
        },
        { header: 'Base Material', value: ([row]) => nameIn(row, BASE_MATERIAL) || 'Not set' },
        {
          header: 'Tons',
          type: 'number',
          format: WHOLE,
          value: (line) => sumBy(line, tonsOf),
          total: 'sum',
        },
        ...hours.map((hour) => ({
          header: hourLabel(hour),
          type: 'number' as const,
          format: WHOLE,
          value: (line: readonly SummaryRow[]) => {
            const row = line.find((each) => Number(each.hour) === hour);
            return row && tonsOf(row);
          },
          total: 'sum' as const,
          isWideOnly: true,
        })),
      ]}
    />
  );
}
