import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import { recordLists } from '@data/loading/record-list';
import type { Maybe } from '@lib/values/presence';

export type ClassificationType = `project-${'cost' | 'resource' | 'revenue'}-classification`;
export type Classification = RecordOf<ClassificationType>;

/** The key of the list for the administrators' pages, which are in no branch. That list has only the generic ones. */
const NO_BRANCH = 'none';

/** Loads the classifications of a branch, and the generic ones, which have no branch and are for all. */
export class ClassificationOptionsLoader extends Service {
  private readonly lists = {
    'project-cost-classification': this.listsOf(
      'project-cost-classification',
      'default-project-resource-classification',
      'default-unit-of-measure',
    ),
    'project-resource-classification': this.listsOf('project-resource-classification'),
    'project-revenue-classification': this.listsOf('project-revenue-classification'),
  };

  inScopeOptions(
    modelName: ClassificationType,
    brokerId: Maybe<string>,
  ): Loadable<readonly Classification[]> {
    return this.lists[modelName](brokerId || NO_BRANCH);
  }

  private listsOf<Type extends ClassificationType>(type: Type, ...defaults: string[]) {
    return recordLists(this, type, (broker) => ({
      query: { include: ['broker', 'parent', ...defaults] },
      holds: ({ brokerId }: Classification) => !brokerId || brokerId === broker,
      orderBy: ({ name }: Classification) => name,
    }));
  }
}
