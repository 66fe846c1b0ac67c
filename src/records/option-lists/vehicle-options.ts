import { Service } from '@core/services/service';
import { FRESH_FOR_ONE_CHOICE_MS, recordLists } from '@data/loading/record-list';

/** Lists a trucker's tractors that are in service. */
export class TractorOptions extends Service {
  readonly forTrucker = recordLists(this, 'tractor', (trucker) => ({
    query: { filter: { trucker, 'in-service': true }, include: 'trucker' },
    holds: (tractor) => tractor.inService && tractor.truckerId === trucker,
    freshForMs: FRESH_FOR_ONE_CHOICE_MS,
  }));
}

/** Lists a trucker's trailers that are in service. */
export class TrailerOptions extends Service {
  readonly forTrucker = recordLists(this, 'trailer', (trucker) => ({
    query: { filter: { trucker, 'in-service': true }, include: 'trucker,tractor,trailer-classification' },
    holds: (trailer, wasReturned) => wasReturned && trailer.inService && trailer.truckerId === trucker,
    freshForMs: FRESH_FOR_ONE_CHOICE_MS,
  }));
}
