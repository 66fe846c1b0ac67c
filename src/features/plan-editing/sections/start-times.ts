import { numberRow } from '../editors/attribute-rows';
import type { PlanEditor } from '../plan-editor';

export const startTimes: PlanEditor[] = [numberRow('Start', 'goalHours')];
