import { sortByDescending } from '@lib/lists/sort-by';
import { roundTogether } from '@lib/numbers/arithmetic';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { isPresent, type Maybe } from '@lib/values/presence';

interface Detail {
  cost_code_id?: Maybe<Numeric>;
  percentage: Maybe<Numeric>;
}

/** What one time card adds to an invoice. */
export interface BilledWork {
  jobNumber: Maybe<string>;
  amount: number;
  quantities: readonly { unit: string; quantity: number }[];
  /** The shares of the card's allocation, if it has one. An allocation may be empty. */
  details: Maybe<readonly Detail[]>;
}

export interface Subtotal {
  costCodeId: string | null;
  jobString: string;
  amount: number;
  /** By the unit's abbreviation. */
  quantities: Map<string, number>;
}

/** Details without a cost code together take what the others leave. Without such a detail, that rest is on no row. */
function sharesOf(details: BilledWork['details']): [costCodeId: string | null, share: number][] {
  if (!details?.length) return [[null, 1]];

  const shares = details
    .filter((detail) => isPresent(detail.cost_code_id))
    .map((detail): [string, number] => [String(detail.cost_code_id), toNumber(detail.percentage) ?? 0]);

  return shares.length < details.length
    ? [...shares, [null, 1 - sumBy(shares, ([, share]) => share)]]
    : shares;
}

/** A row for each cost code and job, the largest amount first. To the cent, the rows add up to what was billed. */
export function costCodeSubtotals(work: readonly BilledWork[]): Subtotal[] {
  const rows = new Map<string, Subtotal>();

  for (const { jobNumber, amount, quantities, details } of work) {
    for (const [costCodeId, share] of sharesOf(details)) {
      const jobString = jobNumber || 'unspecified';
      const key = `${costCodeId ?? ''}|${jobString}`;
      const row = rows.get(key) ?? {
        costCodeId,
        jobString,
        amount: 0,
        quantities: new Map<string, number>(),
      };

      rows.set(key, row);
      row.amount += share * amount;
      for (const { unit, quantity } of quantities)
        row.quantities.set(unit, (row.quantities.get(unit) ?? 0) + share * quantity);
    }
  }

  const sorted = sortByDescending([...rows.values()], 'amount');
  const amounts = roundTogether(
    sorted.map(({ amount }) => amount),
    2,
  );

  return sorted.map((row, index) => ({ ...row, amount: amounts[index] ?? 0 }));
}
