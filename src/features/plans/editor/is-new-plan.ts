import { hoursBetween } from '@lib/dates/instant';
import { Clock } from '@platform/clock/clock';
import type { Plan } from './plan-editor';

const HOURS_AS_NEW_PLAN = 24;

/** Whether the plan may still take over values of earlier plans. On an older plan, nobody expects them to change. */
export function isNewPlan(plan: Plan): boolean {
  return !plan.createdAt || hoursBetween(plan.createdAt, plan.use(Clock).now()) <= HOURS_AS_NEW_PLAN;
}
