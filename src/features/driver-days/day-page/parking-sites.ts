import type { RecordOf } from '@core/store/record-types';
import { uniqBy } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';

/** Where the day's trips begin or end at a truck's own parking place. */
export function parkingSitesOf(trips: readonly Pick<RecordOf<'trip'>, 'origin' | 'destination'>[]) {
  const sites = trips.map(({ origin, destination }) =>
    [origin, destination].find((site) => site?.isA('parking-site')),
  );

  return uniqBy(compact(sites), 'id');
}
