import type { RecordOf } from '@core/store/record-types';
import type { ResponsibleOrganization } from '@features/management/action-items/responsible-organization';

/** Who takes on the work that follows from the incident. */
export function responsibleForIncident(incident: RecordOf<'incident'>): ResponsibleOrganization | undefined {
  const { subject, customerId, brokerId } = incident;
  const site = subject?.isA('material-site') ? subject : undefined;
  const supplierId = subject?.isA('material-supplier') ? subject.id : site?.materialSupplierId;

  if (supplierId) return { type: 'material-supplier', id: supplierId };
  if (customerId) return { type: 'customer', id: customerId };

  return brokerId ? { type: 'broker', id: brokerId } : undefined;
}
