import { compareDates } from '../dates/compare-dates';
import type { Instant } from '../dates/instant';
import { isObject } from '../values/objects';
import type { Maybe } from '../values/presence';

const SHIFT_SORT_MODES = ['transaction', 'timeCard', 'scheduled'] as const;

export type ShiftSortMode = (typeof SHIFT_SORT_MODES)[number];

export interface SortableShift {
  startAt?: Maybe<Instant>;
  firstMaterialTransactionAt?: Maybe<Instant>;
  materialTransactions?: Maybe<readonly { transactionAt?: Maybe<Instant> }[]>;
  timeCards?: Maybe<readonly { startAt?: Maybe<Instant> }[]>;
  meta?: Maybe<object>;
}

/**
 * Returns a copy in the order in which the shifts began. That is the time of the first ticket or the time
 * card, or else the planned start.
 */
export function sortShifts<Shift extends SortableShift>(
  shifts: Maybe<readonly Shift[]>,
  mode: ShiftSortMode = 'transaction',
): Shift[] {
  return (shifts ?? []).toSorted((a, b) => {
    if (mode === 'timeCard')
      return compareDates(firstTimeCardAt(a) ?? a.startAt, firstTimeCardAt(b) ?? b.startAt);

    const evidence = mode === 'transaction' ? [firstTicketAt, firstTimeCardAt] : [];
    const shared = evidence.find((timeOf) => timeOf(a) && timeOf(b));
    return shared ? compareDates(shared(a), shared(b)) : compareDates(a.startAt, b.startAt);
  });
}

function firstTimeCardAt(shift: SortableShift): Maybe<Instant> {
  return shift.timeCards?.[0]?.startAt;
}

function firstTicketAt(shift: SortableShift): Maybe<Instant> {
  return (
    shift.firstMaterialTransactionAt ??
    calculatedTime(shift, 'first_material_transaction_at') ??
    shift.materialTransactions?.[0]?.transactionAt ??
    calculatedTime(shift, 'start_at_strategies', 'first_material_transaction_loaded_at')
  );
}

function calculatedTime(shift: SortableShift, ...path: string[]): string | undefined {
  let value: unknown = shift.meta;
  for (const key of ['calculations', ...path]) value = isObject(value) ? value[key] : undefined;

  return typeof value === 'string' ? value : undefined;
}
