import { sortByDescending } from '@lib/lists/sort-by';
import { roundTogether } from '@lib/numbers/arithmetic';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { isPresent, type Maybe } from '@lib/values/presence';

interface Detail {
  cost_code_id?: Maybe<Numeric>;
  percentage: Maybe<Numeric>;
}

/** One time card's part of an invoice. */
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
  /** The quantities by the unit's abbreviation. */
  quantities: Map<string, number>;
}

/** Details without a cost code share the rest, which the other details leave. If there are none, no row has the rest. */
function sharesOf(details: BilledWork['details']): [costCodeId: string | null, share: number][] {
  if (!details?.length) return [[null, 1]];

  const shares = details
    .filter((detail) => isPresent(detail.cost_code_id))
    .map((detail): [string, number] => [String(detail.cost_code_id), toNumber(detail.percentage) ?? 0]);

  return shares.length < details.length
    ? [...shares, [null, 1 - sumBy(shares, ([, share]) => share)]]
    : shares;
}

/** Returns a row for each cost code and job, the largest amount first. The rows add up to the invoice's total, to the cent. */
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
