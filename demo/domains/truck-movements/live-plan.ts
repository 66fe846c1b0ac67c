import type { Row, Rows } from '@demo/database/row';

export const LIVE_PLAN_NAME = 'Collector Road Paving';

/** Returns the plan that is always under way, at any hour of the day. */
export function livePlanOf(db: Rows): Row {
  const [plan] = db.where('job-production-plans', { 'job-name': LIVE_PLAN_NAME });
  if (!plan) throw new Error('The live plan has not been seeded');

  return plan;
}
