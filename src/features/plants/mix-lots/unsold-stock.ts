import { addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import { sortByDescending } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import type { ReadingRow } from '@records/plant-readings/material-site-reading-summary';

export interface SoldLoad {
  transactionAt: Date;
  tons: number;
}

export interface StockRow extends ReadingRow {
  /** The end of the row's time. While that is still running, it is now. */
  endAt: Date;
  /** The tons that the plant has mixed and not yet sold, at the end of the row's time. */
  unsoldTons: number;
  /** The unsold tons at the start of the row's time. */
  unsoldTonsBefore: number;
}

export function stockRows(
  rows: readonly ReadingRow[],
  sold: readonly SoldLoad[],
  durationSeconds: number,
  now: Date,
): StockRow[] {
  let [mixedBefore, soldBefore] = [0, 0];

  return rows.map((row) => {
    const fullEnd = addMinutes(row.at, durationSeconds / 60);
    const endAt = row.at < now && now < fullEnd ? now : fullEnd;
    const soldTons = sumBy(
      sold.filter(({ transactionAt }) => transactionAt <= endAt),
      'tons',
    );
    const stock = {
      ...row,
      endAt,
      unsoldTons: row.cumulativeTons - soldTons,
      unsoldTonsBefore: mixedBefore - soldBefore,
    };

    [mixedBefore, soldBefore] = [row.cumulativeTons, soldTons];
    return stock;
  });
}

/** Returns how many minutes the stock would last if the plant went on selling as fast as in its latest sales. */
export function minutesToEmpty(
  { unsoldTons, endAt }: Pick<StockRow, 'unsoldTons' | 'endAt'>,
  sold: readonly SoldLoad[],
): number | undefined {
  const latestFirst = sortByDescending(
    sold.filter(({ transactionAt }) => transactionAt <= endAt),
    'transactionAt',
  );
  const soldTons = sumBy(latestFirst, 'tons');
  const oldest = latestFirst.at(-1);
  if (!oldest || soldTons === 0 || unsoldTons <= 0) return undefined;

  if (soldTons < unsoldTons) {
    const minutes = wholeMinutesBetween(oldest.transactionAt, endAt);
    return latestFirst.length > 1 && minutes > 0 ? unsoldTons / (soldTons / minutes) : undefined;
  }

  let left = unsoldTons;
  const emptying = latestFirst.find(({ tons }) => (left -= tons) <= 0);
  return emptying && wholeMinutesBetween(emptying.transactionAt, endAt);
}

interface Happenings {
  /** The readings of each measure. All measures have the same times. */
  series: readonly (readonly { value: number }[])[];
  times: readonly Date[];
  sold: readonly SoldLoad[];
  lots: readonly { startAt: Maybe<Date>; endAt: Maybe<Date> }[];
}

/** Returns the first and the last row in which something happened. The rows outside them are not shown. */
export function shownRange({ series, times, sold, lots }: Happenings): { first: number; last: number } {
  const end = times.length - 1;
  const from = (time: Maybe<Date>) =>
    time
      ? Math.max(
          times.findLastIndex((each) => each <= time),
          0,
        )
      : end;
  const to = (time: Maybe<Date>) => {
    if (!time) return 0;

    const index = times.findIndex((each) => each >= time);
    return index < 0 ? end : index;
  };
  const isActive = ({ value }: { value: number }) => value !== 0;
  const firstOf = (rows: readonly { value: number }[]) => {
    const index = rows.findIndex(isActive);
    return index < 0 ? end : index;
  };

  return {
    first: Math.min(...series.map(firstOf), from(sold[0]?.transactionAt), from(lots[0]?.startAt)),
    last: Math.max(
      ...series.map((rows) => rows.findLastIndex(isActive)),
      to(sold.at(-1)?.transactionAt),
      to(lots.at(-1)?.endAt),
    ),
  };
}
