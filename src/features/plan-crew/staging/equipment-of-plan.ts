import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plans/editor/plan-editor';
import { isAtSite } from '@features/plans/machine-moves/movement-locations';
import { joinPresent } from '@lib/text/join';

export type EquipmentRequirement = RecordOf<'equipment-requirement'>;

/** Include these when you save the plan's places. The server then works out again where each machine arrives. */
export const WITH_EQUIPMENT = { include: 'equipment-requirements' };

export function loadEquipment(plan: Plan): Run<EquipmentRequirement[]> {
  return plan.use(QueryAll).perform('equipment-requirement', {
    filter: { 'job-production-plan': plan.id },
    include: [
      'resource',
      'resource-classification',
      'job-production-plan',
      'inbound-movement-requirement.destination',
      'inbound-movement-requirement.stop-requirements.stop.stop-completion',
    ],
  });
}

export function equipmentOf(plan: Plan): EquipmentRequirement[] {
  return plan
    .use(Store)
    .peekAll('equipment-requirement')
    .filter(
      ({ jobProductionPlanId, isNew, isDeleted }) => jobProductionPlanId === plan.id && !isNew && !isDeleted,
    );
}

/** Whether a lowboy is still to bring the machine, but to another place than the one where the plan wants it now. */
export function isBroughtElsewhere(equipment: EquipmentRequirement): boolean {
  const { inboundMovementRequirement: move, inboundLatitude, inboundLongitude } = equipment;
  const place = { addressLatitude: inboundLatitude, addressLongitude: inboundLongitude };

  return !!move?.isAhead && !!move.destination && !isAtSite(move.destination, place);
}

export function equipmentName({ classificationName, equipment }: EquipmentRequirement): string {
  return joinPresent([classificationName, equipment?.displayName], ' · ') || 'Equipment';
}
