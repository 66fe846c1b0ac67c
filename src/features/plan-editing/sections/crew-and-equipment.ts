import { crewEditors } from '@features/plan-crew/crew-editors';
import { ExplicitCoordinates } from '@features/plan-staging/explicit-coordinates';
import { StagingLocations } from '@features/plan-staging/staging-locations';
import type { PlanEditor } from '../plan-editor';

export const crewAndEquipment: PlanEditor[] = [
  ...crewEditors,
  {
    Editor: StagingLocations,
    keywords: ['staging locations', 'equipment groups', 'map'],
    when: (plan) => plan.isManagingCrewRequirements,
  },
  {
    Editor: ExplicitCoordinates,
    keywords: ['coordinates', 'inbound', 'outbound', 'drop-off', 'pick-up', 'map'],
    when: (plan) => plan.isManagingCrewRequirements,
  },
];
