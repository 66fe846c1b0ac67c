import type { Plan } from '@features/plans/editor/plan-editor';

export const requiresTrucking = (plan: Plan) => plan.requiresTrucking;

/** A template has no day, and so no shifts. */
export const isHaulingDay = (plan: Plan) => plan.requiresTrucking && !plan.isTemplate;
