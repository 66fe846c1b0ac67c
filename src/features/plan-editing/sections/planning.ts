import { numberRow } from '../editors/attribute-rows';
import { RequiresTrucking } from '../editors/requires-trucking';
import { TrailerClassifications } from '../editors/trailer-classifications';
import type { PlanEditor } from '../plan-editor';

export const planning: PlanEditor[] = [
  { Editor: RequiresTrucking, card: 'Trucking', keywords: ['requires trucking'] },
  numberRow('Trucking', 'explicitLoadedMiles', {
    label: 'Loaded miles',
    hint: 'Takes the place of the calculated distance.',
    suffix: 'miles',
    when: (plan) => plan.requiresTrucking,
  }),
  {
    Editor: TrailerClassifications,
    keywords: ['trailer classifications', 'truck types', 'weight limit'],
    when: (plan) => plan.requiresTrucking,
  },
];
