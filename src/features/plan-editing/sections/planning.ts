import { numberRow } from '../editors/attribute-rows';
import type { PlanEditor } from '../plan-editor';

export const planning: PlanEditor[] = [
  numberRow('Trucking', 'explicitLoadedMiles', { label: 'Loaded miles' }),
];
