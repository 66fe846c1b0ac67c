import { textAreaRow, textRow } from '../editors/attribute-rows';
import type { PlanEditor } from '../plan-editor';

export const jobParameters: PlanEditor[] = [
  textRow('Job', 'jobName'),
  textRow('Job', 'jobNumber'),

  textAreaRow('Instructions', 'dispatchInstructions', { hint: 'Sent to drivers with their shift.' }),
  textAreaRow('Instructions', 'notes', { hint: 'For planners and the crew.' }),
];
