import { Service } from '@core/services/service';
import { FRESH_FOR_ONE_CHOICE_MS, recordLists } from '@data/loading/record-list';

/** Lists a trucker's drivers and trailers. Each driver comes with the trailers that they have pulled before. */
export class DriversAndTrailersForTrucker extends Service {
  readonly driversForTrucker = recordLists(this, 'user', (truckerId) => ({
    query: {
      filter: { 'having-trucker-membership-with': truckerId },
      sort: 'name',
      meta: { user: 'trailer_coassignment_statistics' },
    },
    changesWith: ['trucker-membership'],
    freshForMs: FRESH_FOR_ONE_CHOICE_MS,
  }));

  readonly trailersForTrucker = recordLists(this, 'trailer', (trucker) => ({
    query: { filter: { trucker }, sort: 'number', include: 'trailer-classification' },
    freshForMs: FRESH_FOR_ONE_CHOICE_MS,
  }));
}
