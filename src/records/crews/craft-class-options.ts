import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';

/** Loads the craft classes of a branch for pickers, once for each branch. */
export class CraftClassOptions extends Service {
  readonly forBranch = recordLists(this, 'craft-class', (broker) => ({
    query: { filter: { broker }, include: 'craft,craft.broker' },
    holds: ({ craft }) => craft?.brokerId === broker,
  }));
}
