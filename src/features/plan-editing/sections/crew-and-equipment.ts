import { ExplicitCoordinates } from '@features/plan-staging/explicit-coordinates';
import type { PlanEditor } from '../plan-editor';

export const crewAndEquipment: PlanEditor[] = [
  {
    Editor: ExplicitCoordinates,
    keywords: ['coordinates', 'inbound', 'outbound', 'drop-off', 'pick-up', 'map'],
    when: (plan) => plan.isManagingCrewRequirements,
  },
];
