import type { Plan } from './plan';

/** The filter for the shifts that truckers have accepted and that still stand. */
export function workingShiftsOf(plan: Plan) {
  return {
    job_production_plan: plan.id,
    cancelled: false,
    tender_type: 'BrokerTender',
    related_tender_status: 'accepted',
  };
}
