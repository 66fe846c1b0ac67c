import { Service } from '@core/services/service';
import { optionList } from '@data/loading/option-list';
import { QueryAll } from '@data/loading/query-all';

/** A trucker's drivers, with the trailers that each has pulled before, and its trailers: for pairing the two. */
export class DriversAndTrailersForTrucker extends Service {
  readonly driversForTrucker = optionList(this, function* (truckerId: string) {
    return yield* this.use(QueryAll).perform('user', {
      filter: { 'having-trucker-membership-with': truckerId },
      sort: 'name',
      meta: { user: 'trailer_coassignment_statistics' },
    });
  });

  readonly trailersForTrucker = optionList(this, function* (truckerId: string) {
    return yield* this.use(QueryAll).perform('trailer', {
      filter: { trucker: truckerId },
      sort: 'number',
      include: 'trailer-classification',
    });
  });
}
