import { Service } from '@core/services/service';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';

const FIRST_PAGE = { sort: 'name', include: 'broker', loadSinglePage: true };

/** A branch gathers thousands of projects, so only one page loads and a search adds the rest. */
export class ProjectOptions extends Service {
  readonly forBranch = recordLists(this, 'project', (broker) => ({
    query: { ...FIRST_PAGE, filter: { broker } },
    holds: (project) => project.brokerId === broker,
    orderBy: (project) => project.name,
  }));

  search(filter: object) {
    return this.use(QueryAll).perform('project', { ...FIRST_PAGE, filter });
  }
}
