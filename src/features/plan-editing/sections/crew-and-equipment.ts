import type { PlanEditor } from '../plan-editor';

export const crewAndEquipment: PlanEditor[] = [];
