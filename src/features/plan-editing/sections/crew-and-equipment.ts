import { crewEditors } from '@features/plan-crew/crew-editors';
import { ExplicitCoordinates } from '@features/plan-staging/explicit-coordinates';
import type { PlanEditor } from '../plan-editor';

export const crewAndEquipment: PlanEditor[] = [
  ...crewEditors,
  {
    Editor: ExplicitCoordinates,
    keywords: ['coordinates', 'inbound', 'outbound', 'drop-off', 'pick-up', 'map'],
    when: (plan) => plan.isManagingCrewRequirements,
  },
];
