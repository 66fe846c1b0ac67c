import type { RecordOf } from '@core/store/record-types';
import { crewSearch } from '@lib/hauling/searches';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import type { CrewType } from '@records/crews/crew-type';

export type Resource = RecordOf<'laborer-for-selection' | 'equipment-for-selection'>;

/** A person, with a record for each classification in which they work, or a machine. */
export interface CrewMember {
  /** The person's user id, or the machine's id. */
  identifier: string;
  crewType: CrewType;
  resources: readonly [Resource, ...Resource[]];
}

export function crewMembersOf(resources: readonly Resource[]): CrewMember[] {
  return [...groupToMap(resources, (each) => `${each.crewType}/${each.resourceIdentifier ?? ''}`)].map(
    ([, group]) => ({
      identifier: group[0].resourceIdentifier ?? '',
      crewType: group[0].crewType,
      resources: group,
    }),
  );
}

export interface MemberNarrowing {
  classificationId: string;
  /** The user ids of people who have the chosen credential. Null if no credential is chosen. */
  credentialHolders: ReadonlySet<string> | null;
  searchQuery: string;
  /** The identifiers of people and machines to leave out, because they have work already. */
  hidden: ReadonlySet<string>;
}

/** Returns the people and machines that pass the filters. People are sorted by name, machines by what they are. */
export function narrowMembers(members: readonly CrewMember[], by: MemberNarrowing): CrewMember[] {
  const { classificationId, credentialHolders, searchQuery, hidden } = by;

  const shown = members.filter(
    ({ identifier, crewType, resources }) =>
      !hidden.has(`${crewType}/${identifier}`) &&
      (!classificationId || resources.some((each) => each.classificationId === classificationId)) &&
      (!credentialHolders || (crewType === 'labor' && credentialHolders.has(identifier))) &&
      resources.some((each) => containsText(each.searchableString, searchQuery.trim())),
  );

  return sortBy(
    shown,
    ({ crewType, resources }) => (crewType === 'equipment' ? resources[0].classificationName : ''),
    ({ resources }) => resources[0].nickname,
  );
}

/** Returns the people that the server proposes for the requirement that the user drags. */
export function candidatesFor(
  requirement: AssignableRequirement,
  members: readonly CrewMember[],
  searchQuery: string,
): CrewMember[] {
  return members.flatMap((member) => {
    if (member.crewType !== requirement.crewType) return [];

    const [first, ...others] = crewSearch(
      member.resources.filter((resource) => isAssignableCandidate(requirement, resource)),
      searchQuery,
    );
    return first ? [{ ...member, resources: [first, ...others] as const }] : [];
  });
}

export function isAssignableCandidate(
  requirement: Maybe<AssignableRequirement>,
  resource: Maybe<Resource>,
): boolean {
  return (
    !!requirement &&
    !!resource &&
    !requirement.isAssigned &&
    requirement.assignmentCandidates.includes(resource.id)
  );
}
