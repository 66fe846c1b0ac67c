import type { ResourceType } from '../schema/resource-type';
import type { Resource, Rules } from './resource';

type NamedRules = 'filters' | 'sorts' | 'computed' | 'personal' | 'meta';

/** All that the domains say about one type and its bases. */
export type TypeRules = Required<Pick<Rules, NamedRules>> & { all: readonly Rules[] };

export class RuleBook {
  readonly #byType = new Map<ResourceType, TypeRules>();

  constructor(private readonly resources: readonly Resource[]) {}

  of(type: ResourceType): TypeRules {
    let rules = this.#byType.get(type);
    if (!rules) {
      // Bases come first, so that a subtype's rule of the same name wins.
      const all = [...new Set([...type.abstractTypes, ...type.lineage.toReversed()])].flatMap((name) =>
        this.resources.filter((entry) => entry.type === name).map((entry) => entry.rules),
      );

      rules = {
        all,
        filters: merged(all.map((entry) => entry.filters)),
        sorts: merged(all.map((entry) => entry.sorts)),
        computed: merged(all.map((entry) => entry.computed)),
        personal: merged(all.map((entry) => entry.personal)),
        meta: merged(all.map((entry) => entry.meta)),
      };
      this.#byType.set(type, rules);
    }
    return rules;
  }
}

/** Has no prototype, because a request could otherwise look up a name such as "constructor". */
function merged<T>(tables: readonly (Record<string, T> | undefined)[]): Record<string, T> {
  return Object.assign(Object.create(null), ...tables) as Record<string, T>;
}
