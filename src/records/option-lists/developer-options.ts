import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';

export class DeveloperOptions extends Service {
  readonly forBranch = recordLists(this, 'developer', (broker) => ({
    query: { filter: { broker }, include: 'broker' },
    holds: (developer) => developer.brokerId === broker,
    orderBy: (developer) => developer.name,
    refreshes: 'all',
  }));

  readonly certifiedWeighersOf = recordLists(this, 'developer-certified-weigher', (developer) => ({
    query: { filter: { developer, 'is-active': true }, include: 'developer,user' },
    holds: (weigher, wasReturned) => (wasReturned || weigher.developerId === developer) && weigher.isActive,
    orderBy: (weigher) => weigher.user?.name,
    refreshes: 'all',
  }));

  readonly referenceTypesOf = recordLists(this, 'developer-reference-type', (developer) => ({
    query: { filter: { developer }, include: 'developer' },
    holds: (type) => type.developerId === developer,
    orderBy: (type) => type.name,
    refreshes: 'all',
  }));

  readonly classificationsOf = recordLists(
    this,
    'developer-trucker-certification-classification',
    (developer) => ({
      query: { filter: { developer }, include: 'developer' },
      holds: (classification) => classification.developerId === developer,
      orderBy: (classification) => classification.name,
      refreshes: 'all',
    }),
  );
}
