import { compact, type Maybe } from '@lib/values/presence';
import type { SessionUser } from '@session/user/session-user';

interface IncidentLike {
  createdById: Maybe<string>;
  assigneeId: Maybe<string>;
  brokerId: Maybe<string>;
}

/** Whether the user may edit an incident: as its reporter or assignee, or for the branch, customer or supplier. */
export function mayEditIncident(user: SessionUser, incident: IncidentLike): boolean {
  const isOwn = compact([incident.createdById, incident.assigneeId]).includes(user.userId ?? '');
  const isOfBranch = user.isMemberOfBranch || user.membershipOptions.isMemberOfBroker(incident.brokerId);

  return isOwn || isOfBranch || user.isManagerOfCustomer || user.isManagerOfMaterialSupplier;
}
