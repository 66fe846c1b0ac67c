import { switchRow } from '../editors/attribute-rows';
import { SafetyRisks } from '../editors/safety-risks';
import { type PlanEditor, UNTITLED } from '../plan-editor';

export const safetyPlanning: PlanEditor[] = [
  switchRow(UNTITLED, 'isExpectingSafetyMeeting', {
    label: 'Expect a safety meeting',
    hint: 'The crew holds one before work begins.',
  }),
  { Editor: SafetyRisks, keywords: ['safety risks', 'hazards'] },
];
