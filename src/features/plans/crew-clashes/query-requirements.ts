import type { Owner } from '@core/services/owner';
import type { Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import type { CrewType } from '@records/crews/crew-type';

const SHARED_INCLUDES = ['job-production-plan', 'resource', 'resource-classification'];

/** Includes the classification, because a board places each requirement by it and does not load it separately. */
const INCLUDES: Record<CrewType, readonly string[]> = {
  labor: [
    ...SHARED_INCLUDES,
    'user',
    'equipment-requirements',
    'equipment-requirements.resource',
    'equipment-requirements.resource-classification',
  ],
  equipment: [
    ...SHARED_INCLUDES,
    'labor-requirement',
    'labor-requirement.resource',
    'labor-requirement.resource-classification',
  ],
};

export type RequirementFilter = Readonly<Record<string, unknown>>;

/** Loads places on crews, with everything that boards and `CrewClashes` read. */
export function queryRequirements(
  owner: Pick<Owner, 'use'>,
  filter: RequirementFilter,
  kind: CrewType,
): Run<AssignableRequirement[]> {
  return owner.use(QueryAll).perform(`crew-assignment-only.${kind}-requirement`, {
    filter,
    include: INCLUDES[kind],
  });
}
