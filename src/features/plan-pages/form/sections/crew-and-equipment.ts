import { crewEditors } from '@features/plan-crew/crew/crew-editors';
import { ExplicitCoordinates } from '@features/plan-crew/staging/explicit-coordinates';
import { StagingLocations } from '@features/plan-crew/staging/staging-locations';
import type { PlanEditor } from '@features/plans/editor/plan-editor';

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
