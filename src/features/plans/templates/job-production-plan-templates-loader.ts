import { Service } from '@core/services/service';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';
import type { IncludeTree } from '@data/records/includes';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { TemplatePlan } from './records/template-list';

type OrganizationKind = 'broker' | 'customer';

export const TEMPLATE_PLAN = 'job-production-plan.template-list.job-production-plan';

export const TEMPLATE_INCLUDES: IncludeTree = [
  'broker',
  'customer',
  'business-unit',
  'planner',
  'job-site',
  { 'job-production-plan-material-types': ['material-type', 'material-site'] },
  { 'job-production-plan-service-type-unit-of-measures': ['service-type-unit-of-measure'] },
];

const queryFor = (kind: OrganizationKind, id: string) => ({
  filter: { 'is-template': true, [kind]: id },
  sort: '-start-on,-start-time',
  include: TEMPLATE_INCLUDES,
  page: { limit: 25 },
});

/** Loads each organization's templates once. Later calls return them from the store. */
export class JobProductionPlanTemplatesLoader extends Service {
  private readonly lists = { broker: this.listsOf('broker'), customer: this.listsOf('customer') };

  fetchTemplatesForOrganization = task(
    this,
    function* (kind: Maybe<OrganizationKind>, id: Maybe<string>): Flow<TemplatePlan[]> {
      return kind ? sortBy(yield* this.lists[kind](id).load(), 'startOnMin') : [];
    },
  );

  /** Loads the templates again. Use this on screens that must show a new template at once. */
  reload(kind: OrganizationKind, id: string): Run<TemplatePlan[]> {
    return this.use(QueryAll).perform(TEMPLATE_PLAN, queryFor(kind, id));
  }

  private listsOf(kind: OrganizationKind) {
    return recordLists(this, TEMPLATE_PLAN, (id) => ({
      query: queryFor(kind, id),
      // The server leaves out abandoned templates. One that was abandoned since the load is still in the store.
      holds: (plan) => !!plan.isTemplate && plan.status !== 'abandoned' && plan[`${kind}Id`] === id,
    }));
  }
}
