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

/**
 * Groups estimates and forecasts by site and material. Each group is in the order of time, with an estimate before a forecast of
 * the same time.
 */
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
