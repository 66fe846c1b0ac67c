import type { Row, Rows } from '@demo/database/row';

export const LIVE_PLAN_NAME = 'Collector Road Paving';

/** The plan that is under way whatever the hour at which the company was seeded. */
export function livePlanOf(db: Rows): Row {
  const [plan] = db.where('job-production-plans', { 'job-name': LIVE_PLAN_NAME });
  if (!plan) throw new Error('The live plan has not been seeded');

  return plan;
}
