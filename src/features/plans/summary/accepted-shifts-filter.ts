/** Finds the tender shifts of a plan that truckers have accepted and that still stand. */
export function acceptedShiftsFilter(planId: string) {
  return {
    job_production_plan: planId,
    cancelled: false,
    tender_type: 'BrokerTender',
    related_tender_status: 'accepted',
  };
}
