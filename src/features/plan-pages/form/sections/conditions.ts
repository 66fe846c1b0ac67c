import type { Plan } from '@features/plans/editor/plan-editor';

export const requiresTrucking = (plan: Plan) => plan.requiresTrucking;

/** A template without a day has no shifts. */
export const isHaulingDay = (plan: Plan) => plan.requiresTrucking && !plan.isTemplateOnly;
