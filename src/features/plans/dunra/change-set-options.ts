import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { formatKey } from '@lib/labels/key-labels';
import { sortByCharacterCode } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { underscore } from '@lib/text/casing';
import { compact, type Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { keyOptions, type Option } from '@ui/selects/option';

export type Choices = Flow<Option<string>[]>;

interface Named {
  readonly id: string | number;
  readonly name?: Maybe<string>;
}

const INSPECTOR_PAGE_LIMIT = 50;

const choiceOf = ({ id, name }: Named) => ({ value: String(id), label: name ?? '' });

/** Loads the options for a change set's filters and new values. They are loaded anew each time, because every run changes them. */
export class ChangeSetOptions extends Service {
  /** Returns the values that one filter has among the customer's plans. */
  *onPlans(customer: string, filterKey: string): Choices {
    const info = yield* saveValues(this.use(Store).create('job-production-plan-model-filter-info'), {
      scopeFilters: { customer },
      filterKeys: filterKey,
    });

    return (info.optionsOf(underscore(filterKey), 'name') ?? []).map(choiceOf);
  }

  *statusesOnPlans(customerId: string): Choices {
    const statuses = yield* this.onPlans(customerId, 'status');

    return statuses.map(({ value, label }) => ({ value, label: formatKey(label) }));
  }

  *costCodes(customerId: string): Choices {
    return yield* this.fromMeta('customer', customerId, 'cost_code_options');
  }

  *materialSites(customerId: string): Choices {
    return yield* this.fromMeta('customer', customerId, 'material_site_options');
  }

  *materialTypes(customerId: string): Choices {
    const { brokerId } = yield* this.use(Store).find('customer', customerId);

    return brokerId ? yield* this.fromMeta('broker', brokerId, 'material_type_options') : [];
  }

  *planners(customerId: string): Choices {
    return sortByCharacterCode(yield* this.fromMeta('customer', customerId, 'planner_options'), 'label');
  }

  *newStatuses(): Choices {
    const meta = yield* this.use(Fetch).topMeta('job-production-plan-change-set');

    return keyOptions(listIn<string>(meta['new-statuses']));
  }

  *oldInspectors(): Choices {
    const inspectors = yield* this.use(QueryAll).perform('job-production-plan-inspector', {
      include: 'user',
      page: { limit: INSPECTOR_PAGE_LIMIT },
    });

    return uniqBy(compact(inspectors.map(({ user }) => user)), 'id').map(choiceOf);
  }

  *newInspectors(): Choices {
    const { branchId } = this.use(NavHierarchy);
    if (!branchId) return [];

    const memberships = yield* this.use(QueryAll).perform('developer-membership', {
      filter: { broker: branchId },
      include: 'user,organization',
    });

    return uniqBy(compact(memberships.map(({ user }) => user)), 'id').map(choiceOf);
  }

  private *fromMeta(type: string, id: string, key: string): Choices {
    return listIn<Named>(yield* this.use(Fetch).meta(type, id, key)).map(choiceOf);
  }
}

function listIn<Item>(value: unknown): readonly Item[] {
  return Array.isArray(value) ? (value as Item[]) : [];
}
