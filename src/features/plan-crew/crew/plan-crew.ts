import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plans/editor/plan-editor';
import { canWork } from '@lib/hauling/who-can-work';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';

export const RESOURCE_TYPES = ['labor', 'equipment'] as const;

export type ResourceType = (typeof RESOURCE_TYPES)[number];
export type Requirement = RecordOf<`${ResourceType}-requirement`>;
export type Resource = RecordOf<'laborer-for-selection' | 'equipment-for-selection'>;

export const CREDENTIALS = 'crew-requirement-credential-classifications';

const SHARED_INCLUDES = ['resource', 'resource-classification', 'project-cost-classification', 'craft-class'];

/** The parts of a requirement that its row shows. Every load and save includes them. */
export const resourceRequirementIncludes: Record<ResourceType, string[]> = {
  labor: [...SHARED_INCLUDES, 'user', `${CREDENTIALS}.credential-classification`],
  equipment: [
    ...SHARED_INCLUDES,
    'labor-requirement',
    'inbound-movement-requirement.equipment',
    'outbound-movement-requirement.equipment',
  ],
};

export function loadRequirements(
  plan: Plan,
  resourceType: ResourceType,
  furtherIncludes: readonly string[] = [],
): Run<Requirement[]> {
  return plan.use(QueryAll).perform(`${resourceType}-requirement`, {
    filter: { 'job-production-plan': plan.id },
    include: ['job-production-plan', ...resourceRequirementIncludes[resourceType], ...furtherIncludes],
    only: ({ jobProductionPlanId }) => jobProductionPlanId === plan.id,
  });
}

/** The plan's saved requirements that the store holds, oldest first. */
export function requirementsOf(plan: Plan, resourceType: ResourceType): Requirement[] {
  const held: readonly Requirement[] = plan.use(Store).peekAll(`${resourceType}-requirement`);

  return sortBy(
    held.filter((requirement) => requirement.jobProductionPlanId === plan.id && isListed(requirement)),
    ({ id }) => Number(id),
  );
}

interface Filled {
  resourceId: Maybe<string>;
  resource: Maybe<{ resourceIdentifier: Maybe<string> }>;
}

/** Returns true if this person or machine fills the requirement. One person may have a record for each classification. */
export function isFilledBy(
  { resourceId, resource }: Filled,
  { id, resourceIdentifier }: Pick<Resource, 'id' | 'resourceIdentifier'>,
): boolean {
  return resourceId === id || (!!resourceIdentifier && resource?.resourceIdentifier === resourceIdentifier);
}

/**
 * Returns the person or machine that fills the requirement, or null if they have left. Often a crew is copied long after it was
 * chosen.
 */
export function activeHolderOf({ resource }: Requirement): Requirement['resource'] {
  return resource && canWork(resource) ? resource : null;
}

export function crewOf(plan: Plan): Requirement[] {
  return RESOURCE_TYPES.flatMap((resourceType) => requirementsOf(plan, resourceType));
}
