import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';

export type MachineMove = RecordOf<'equipment-movement-requirement'>;

const PARTS = [
  'broker',
  'equipment',
  'origin',
  'destination',
  'inbound-requirement',
  'stop-requirements.stop.stop-completion',
];

const INCLUDE = [
  'job-production-plan',
  ...['inbound', 'outbound'].flatMap((way) => PARTS.map((part) => `${way}-movement-requirement.${part}`)),
];

/** The lowboy moves that bring a plan's machines and take them away, unless they have begun. */
export function* openMachineMoves(owner: Pick<Owner, 'use'>, planId: string): Flow<MachineMove[]> {
  const needs = yield* owner.use(QueryAll).perform('equipment-requirement', {
    filter: { 'job-production-plan': planId },
    include: INCLUDE,
    only: ({ jobProductionPlanId }) => jobProductionPlanId === planId,
  });
  const moves = needs.flatMap((need) => [need.inboundMovementRequirement, need.outboundMovementRequirement]);

  return uniq(compact(moves)).filter(({ completedAt }) => !completedAt);
}
