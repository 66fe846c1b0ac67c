import type { RecordOf } from '@core/store/record-types';
import { uniqBy } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';

/** Returns the truck's own parking places at which the day's trips begin or end. */
export function parkingSitesOf(trips: readonly Pick<RecordOf<'trip'>, 'origin' | 'destination'>[]) {
  const sites = trips.map(({ origin, destination }) =>
    [origin, destination].find((site) => site?.isA('parking-site')),
  );

  return uniqBy(compact(sites), 'id');
}
