import { groupToMap } from '@lib/lists/group-by';
import { formatNumber, type NumberFormat } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { pluralize } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import type { ReactNode } from 'react';

interface Amount {
  quantity: Maybe<number>;
  unit: Maybe<string>;
}

/** Adds up amounts for each unit, because 20 tons and 3 loads are not 23. If there is only one unit, returns a plain number. */
export function unitTotals(amounts: readonly Amount[], format?: NumberFormat): ReactNode {
  const sums = [...groupToMap(amounts, ({ unit }) => unit ?? '')].map(([unit, ofUnit]) => ({
    unit,
    sum: sumBy(ofUnit, 'quantity'),
  }));
  if (sums.length === 1) return sums[0]?.sum;

  return sums.map(({ unit, sum }) => (
    <div key={unit}>{joinPresent([formatNumber(sum, format), pluralize(unit)], ' ')}</div>
  ));
}
