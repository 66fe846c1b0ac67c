import { switchRow } from '../editors/attribute-rows';
import type { PlanEditor } from '../plan-editor';

export const defaultsAndSettings: PlanEditor[] = [
  switchRow('Time cards', 'isPrevailingWage', { label: 'Prevailing wage' }),
];
