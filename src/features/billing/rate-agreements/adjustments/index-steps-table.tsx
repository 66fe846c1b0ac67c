import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { formatDay } from '@lib/dates/format-in-zone';
import { safeDivide } from '@lib/numbers/arithmetic';
import { formatNumber, formatPercentage, formatPrice } from '@lib/numbers/format-number';
import { toNumber } from '@lib/numbers/parse-number';
import { Clock } from '@platform/clock/clock';
import type { RateAdjustment } from '@records/rates/rate-adjustment';
import { Badge } from '@ui/badges/badge';
import { NumberInput } from '@ui/inputs/number-input';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { indexSteps } from './index-steps';

/** Shows the price for each step of the cost index. */
export const IndexStepsTable = observer(function IndexStepsTable({
  adjustment,
}: {
  adjustment: RateAdjustment;
}) {
  const queryAll = useService(QueryAll);
  const clock = useService(Clock);
  const [increment, setIncrement] = useState<number | null>(null);

  const loaded = useComputedTask(adjustment.costIndexId, function* (id) {
    const startOfToday = new Date(new Date(clock.now()).setHours(0, 0, 0, 0));
    const query = { filter: { 'cost-index': id, 'end-on-min': startOfToday }, include: 'cost-index' };

    return id ? yield* queryAll.perform('cost-index-entry', query) : [];
  });

  const entries = (loaded.value ?? []).filter(({ isActive, isUpcoming }) => isActive || isUpcoming);
  const price = adjustment.rate?.pricePerUnit ?? 0;

  const rows = indexSteps(
    adjustment.zeroInterceptValue,
    entries.map(({ value }) => value),
    increment,
  ).map((value) => ({
    value,
    amount: adjustment.amountAt(value),
    entry: entries.find((entry) => toNumber(entry.value) === value),
  }));

  return (
    <>
      <NumberInput
        label="Step"
        size="sm"
        className="max-w-40"
        placeholder="A tenth of the base"
        value={increment}
        onChange={setIncrement}
      />
      <DataTable
        aria-label="Index steps"
        rows={rows}
        columns={[
          {
            header: 'Index',
            cell: ({ value, entry }) => (
              <span className="flex items-center gap-2 tabular-nums">
                {formatNumber(value, { format: '0,0.00[00]' })}
                {entry && <Badge>{entry.isActive ? 'Today' : formatDay(entry.startOn)}</Badge>}
              </span>
            ),
          },
          { header: 'Adjustment', type: 'number', cell: ({ amount }) => formatPrice(amount) },
          { header: 'Price', type: 'number', cell: ({ amount }) => formatPrice(price + amount) },
          {
            header: 'Change',
            type: 'number',
            isWideOnly: true,
            cell: ({ amount }) => formatPercentage(safeDivide(amount, price)),
          },
        ]}
      />
    </>
  );
});
