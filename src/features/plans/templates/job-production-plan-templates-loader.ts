import { cached } from '@core/reactive/cached';
import { Service } from '@core/services/service';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { optionList } from '@data/loading/option-list';
import { QueryAll } from '@data/loading/query-all';
import type { IncludeTree } from '@data/records/includes';
import { Store } from '@data/store/store';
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

/** Asks for each organization's templates once, and from then on answers from the store. */
export class JobProductionPlanTemplatesLoader extends Service {
  private readonly loadFor = optionList(this, function* (kind: OrganizationKind, id: string) {
    return yield* this.use(QueryAll).perform(TEMPLATE_PLAN, {
      filter: { 'is-template': true, [kind]: id },
      sort: '-start-on,-start-time',
      include: TEMPLATE_INCLUDES,
      page: { limit: 25 },
    });
  });

  fetchTemplatesForOrganization = task(
    this,
    function* (kind: Maybe<OrganizationKind>, id: Maybe<string>): Flow<TemplatePlan[]> {
      if (!kind || !id) return [];
      yield* this.loadFor(kind, id).load();

      return this.templates.filter((template) => template[`${kind}Id`] === id);
    },
  );

  /** Asks again, for a screen that must show a template that was made a moment ago. */
  reload(kind: OrganizationKind, id: string): Run<TemplatePlan[]> {
    return this.loadFor(kind, id).reload();
  }

  @cached get templates(): TemplatePlan[] {
    const held = this.use(Store).peekAll(TEMPLATE_PLAN);

    return sortBy(
      held.filter((plan) => plan.isTemplate),
      'startOnMin',
    );
  }
}
