import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';

interface StockRow {
  readonly displayAt: Maybe<Date>;
  readonly materialSiteId: Maybe<string>;
  readonly materialTypeId: Maybe<string>;
}

export interface Stock<Row> {
  siteId: string;
  typeId: string;
  rows: Row[];
}

/** Estimates and forecasts by site and type, in the order of their times. At one time the estimate comes first. */
export function stocksOf<Estimate extends StockRow, Change extends StockRow>(
  estimates: readonly Estimate[],
  changes: readonly Change[],
): Stock<Estimate | Change>[] {
  const rows = sortBy([...estimates, ...changes], 'displayAt');
  const sites = groupToMap(rows, (row) => row.materialSiteId ?? '');

  return [...sites].flatMap(([siteId, ofSite]) =>
    [...groupToMap(ofSite, (row) => row.materialTypeId ?? '')].map(([typeId, ofType]) => ({
      siteId,
      typeId,
      rows: ofType,
    })),
  );
}
