import type { RecordOf } from '@core/store/record-types';
import type { NamedOrganization } from '@features/management/action-items/responsible-organization';
import { compact } from '@lib/values/presence';
import type { SessionUser } from '@session/user/session-user';

/** Returns the organizations that can take on action items of the incident. The user's own side comes first. */
export function responsibleForIncident(
  incident: RecordOf<'incident'>,
  { isMemberOfBranch, membershipOptions }: Pick<SessionUser, 'isMemberOfBranch' | 'membershipOptions'>,
): NamedOrganization[] {
  const { subject, customer, customerId, broker, brokerId } = incident;
  const site = subject?.isA('material-site') ? subject : undefined;
  const supplier = subject?.isA('material-supplier') ? subject : site?.materialSupplier;
  const supplierId = supplier?.id ?? site?.materialSupplierId;

  const branch: NamedOrganization | null = brokerId
    ? { type: 'broker', id: brokerId, name: broker?.companyName ?? 'The branch' }
    : null;
  const others: (NamedOrganization | null)[] = [
    supplierId ? { type: 'material-supplier', id: supplierId, name: supplier?.name ?? 'The supplier' } : null,
    customerId ? { type: 'customer', id: customerId, name: customer?.companyName ?? 'The customer' } : null,
  ];

  // The feed of all incidents has no branch in view, so this also asks for the branch of the incident.
  const isOfBranch = isMemberOfBranch || membershipOptions.isMemberOfBroker(brokerId);

  return compact(isOfBranch ? [branch, ...others] : [...others, branch]);
}
