import { switchRow } from '@features/plans/editor/attribute-rows';
import { type PlanEditor, UNTITLED } from '@features/plans/editor/plan-editor';
import { SafetyRisks } from '../editors/safety-risks';

export const safetyPlanning: PlanEditor[] = [
  switchRow(UNTITLED, 'isExpectingSafetyMeeting', {
    label: 'Expect a safety meeting',
    hint: 'The crew holds one before work begins.',
  }),
  { Editor: SafetyRisks, keywords: ['safety risks', 'hazards'] },
];
