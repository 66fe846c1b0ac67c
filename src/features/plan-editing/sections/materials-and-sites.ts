import type { PlanEditor } from '../plan-editor';

export const materialsAndSites: PlanEditor[] = [];
