import type { RecordOf } from '@core/store/record-types';

type Incident = RecordOf<'incident'>;

/**
 * Returns the ids in the address of an incident's page, after the branch's. It is empty if one of them is not loaded yet. An
 * incident of a shift has one page under the customer's plan, and one under the trucker's shift.
 */
export function incidentShowParams(incident: Incident, isCustomerSide: boolean): string[] {
  const ids = pathsToIds(incident, isCustomerSide).map((path) => incident.getValue(path));

  return ids.every((id) => typeof id === 'string' && id !== '') ? [...ids.map(String), incident.id] : [];
}

function pathsToIds({ subjectId, subjectModelName }: Incident, isCustomerSide: boolean): string[] {
  if (!subjectId) return ['jobProductionPlan.customerId', 'jobProductionPlanId'];

  switch (subjectModelName) {
    case 'broker':
      return [];
    case 'job-production-plan':
      return ['subject.customerId', 'subjectId'];
    case 'material-site':
      return ['subject.materialSupplierId', 'subjectId'];
    case 'tender-job-schedule-shift':
      return isCustomerSide
        ? ['tenderJobScheduleShift.jobScheduleShift.customerId', 'jobProductionPlanId']
        : ['tenderJobScheduleShift.acceptedTruckerId', 'tenderJobScheduleShiftId'];
    default:
      return ['subjectId'];
  }
}
