import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';
import { Drag } from '@ui/drag/drag';
import type { Drop } from '@ui/drag/drop';
import type { Mapping, Matcher } from './matchers';
import { displayText, type OwnKind, type OwnResource } from './own-resources';

export interface MatchingProps {
  matcher: Matcher;
  mappings: readonly Mapping[];
  resources: readonly OwnResource[];
  truckerId: string;
  role: string;
  sortByIsMatched: boolean;
}

const keyOf = (kind: OwnKind, id: string) => `${kind}-${id}`;
const matchOf = (mapping: Mapping, kind: OwnKind) => (mapping as BaseModel).idsOf(kind)[0] ?? null;

/** The records of a provider, and the branch's own resources that match none of them yet. */
export class Matching extends ViewState<MatchingProps> {
  /** The text by which the user filters the branch's own resources. */
  @tracked accessor filterQuery = '';

  readonly drag = new Drag<OwnResource>(({ label }) => label);

  get shownMappings(): readonly Mapping[] {
    const { matcher, mappings, truckerId, role, sortByIsMatched } = this.props;
    const shown = mappings.filter(
      (mapping) =>
        (!truckerId || mapping.truckerId === truckerId) &&
        (!role || ('role' in mapping && mapping.role === role)),
    );
    const byName = sortBy(shown, (mapping) => matcher.nameOf(mapping));

    return sortByIsMatched ? sortBy(byName, ({ isMatched }) => Number(isMatched)) : byName;
  }

  get unmatchedResources(): readonly OwnResource[] {
    const { matcher, mappings, resources, truckerId } = this.props;
    const matched = new Set(
      mappings.flatMap((mapping) => matcher.kinds.map((kind) => keyOf(kind, matchOf(mapping, kind) ?? ''))),
    );

    return resources.filter(
      ({ kind, id, truckerIds }) =>
        !matched.has(keyOf(kind, id)) && (!truckerId || truckerIds.includes(truckerId)),
    );
  }

  get filteredUnmatchedResources(): readonly OwnResource[] {
    const { filterQuery, unmatchedResources } = this;

    return filterQuery
      ? unmatchedResources.filter(({ label }) => containsText(label, filterQuery))
      : unmatchedResources;
  }

  /** Returns the branch's own resources that match a provider's record. */
  matchesOf(mapping: Mapping): { kind: OwnKind; id: string; label: string }[] {
    return this.props.matcher.kinds.flatMap((kind) => {
      const id = matchOf(mapping, kind);
      const own = id && this.use(Store).peek(kind, id);

      return id ? { kind, id, label: (own && displayText(own)) || 'Unnamed' } : [];
    });
  }

  dropsOn(mapping: Mapping, resource: OwnResource): Drop[] {
    return [
      {
        label: `Match with ${this.props.matcher.nameOf(mapping)}`,
        perform: () => this.match(mapping, resource.kind, resource.id),
      },
    ];
  }

  /** Matches a record with a resource of one kind. Null removes that match. Matches of other kinds stay. */
  match(mapping: Mapping, kind: OwnKind, id: string | null): void {
    mapping.saveTask.start({ [`${kind}Id`]: id });
  }
}
