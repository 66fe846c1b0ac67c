import type { RouteName } from '@core/router/route-name';
import { capitalize, titleize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import type { Membership } from '@records/memberships/membership';
import { organizationLink } from '@records/memberships/organization-link';
import { organizationName } from '@records/organizations/organization-name';
import { ORGANIZATION_TYPES } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { branchIdOf } from './user-memberships';

/** An organization in a person's list of memberships. It links to the membership. */
export const MembershipRow = observer(function MembershipRow({ membership }: { membership: Membership }) {
  const { id, organization, organizationId, kind, title } = membership;
  const type = ORGANIZATION_TYPES.find((name) => name === membership.organizationModelName);
  if (!type || !organization) return null;

  const { to, params } = organizationLink(type, { brokerId: branchIdOf(membership), organizationId });

  return (
    <ListItem
      link={{ to: `${to ?? ''}.memberships.show` as RouteName, params: { ...params, membership_id: id } }}
      icon={type}
      title={organizationName(organization) ?? 'Unnamed organization'}
      subtitle={joinPresent([type === 'broker' ? 'Branch' : titleize(type.replace('-', ' ')), title], ' · ')}
      aside={<Badge tone={membership.isManager ? 'blue' : 'grey'}>{capitalize(kind)}</Badge>}
    />
  );
});
