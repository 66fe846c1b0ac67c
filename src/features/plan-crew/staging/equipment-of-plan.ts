import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plans/editor/plan-editor';
import { joinPresent } from '@lib/text/join';

export type EquipmentRequirement = RecordOf<'equipment-requirement'>;

/** Include these when you save the plan's places. The server then works out again where each machine arrives. */
export const WITH_EQUIPMENT = { include: 'equipment-requirements' };

export function loadEquipment(plan: Plan): Run<EquipmentRequirement[]> {
  return plan.use(QueryAll).perform('equipment-requirement', {
    filter: { 'job-production-plan': plan.id },
    include: 'resource,resource-classification,job-production-plan',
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

export function equipmentName({ classificationName, equipment }: EquipmentRequirement): string {
  return joinPresent([classificationName, equipment?.displayName], ' · ') || 'Equipment';
}
