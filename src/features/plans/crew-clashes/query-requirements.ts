import type { Owner } from '@core/services/owner';
import type { Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import type { CrewType } from '@records/crews/crew-type';

const SHARED_INCLUDES = ['job-production-plan', 'resource', 'resource-classification'];

/** With its classification in the response, a requirement finds its cell on a board, which never loads one without. */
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

/** The places on crews, as boards and `CrewClashes` need them. */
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
