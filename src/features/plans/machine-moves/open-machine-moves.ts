import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed, orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { formatJobLabel } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

export type MachineMove = RecordOf<'equipment-movement-requirement'>;

export type NamedPlan = Pick<Owner, 'use'> & {
  readonly id: string;
  readonly jobName: Maybe<string>;
  readonly jobNumber: Maybe<string>;
};

const PARTS = [
  'broker',
  'equipment',
  'origin',
  'destination',
  'inbound-requirement',
  'stop-requirements.stop.stop-completion',
  'stop-requirements.stop.trip.job-production-plan',
];

const INCLUDE = [
  'job-production-plan',
  ...['inbound', 'outbound'].flatMap((way) => PARTS.map((part) => `${way}-movement-requirement.${part}`)),
];

/**
 * Returns the lowboy moves that still have to bring a plan's machines, or take them away. If they cannot be loaded, the user
 * reads that they stay as planned.
 */
export function* openMachineMoves(plan: NamedPlan): Flow<MachineMove[]> {
  const load = plan.use(QueryAll).perform('equipment-requirement', {
    filter: { 'job-production-plan': plan.id },
    include: INCLUDE,
    only: ({ jobProductionPlanId }) => jobProductionPlanId === plan.id,
  });
  const needs = yield* orIfFailed(orIfRefused(load, []), undefined);
  if (!needs) {
    const message = `The equipment moves for ${formatJobLabel(plan)} could not be read, and stay as planned.`;
    plan.use(FlashMessages).warning(message);
    return [];
  }

  const moves = needs.flatMap((need) => [need.inboundMovementRequirement, need.outboundMovementRequirement]);

  // Without a trip, the machine was not fetched, although its time has passed. After the plan's day, nobody needs it any more.
  const startOn = needs[0]?.jobProductionPlan?.startOn;
  const isOver = !!startOn && startOn < plan.use(NavHierarchy).today;

  return uniq(compact(moves)).filter(
    ({ isAhead, completedAt, isPlaced }) => (isAhead && !completedAt) || (!isPlaced && !isOver),
  );
}
