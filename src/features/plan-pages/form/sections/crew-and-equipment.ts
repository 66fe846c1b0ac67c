import { crewEditors } from '@features/plan-editing/crew/crew-editors';
import type { PlanEditor } from '@features/plan-editing/editor/plan-editor';
import { ExplicitCoordinates } from '@features/plan-editing/staging/explicit-coordinates';
import { StagingLocations } from '@features/plan-editing/staging/staging-locations';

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
