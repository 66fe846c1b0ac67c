import { useService } from '@core/services/use-service';
import { capitalize } from '@lib/text/casing';
import type { ListedMembership } from '@records/memberships/organization-memberships';
import { SessionUser } from '@session/user/session-user';
import { Avatar } from '@ui/badges/avatar';
import { Badge } from '@ui/badges/badge';
import { ListItem } from '@ui/lists/list-item';
import { MasqueradeBtn } from '@ui/rights/masquerade-btn';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { type ContactType, isDefaultContact } from './default-contacts';
import { truckerDrivenFor } from './trucker-driven-for';

interface Props {
  membership: ListedMembership;
  /** The types of contact for which this member is the organization's default. */
  contacts: readonly ContactType[];
}

/** A person in an organization's list of members. */
export const MembershipItem = observer(function MembershipItem({ membership, contacts }: Props) {
  const { user, organization, userId } = membership;
  const { emailAddress, mobileNumberFormatted } = useService(SessionUser).contactsOf(
    user,
    truckerDrivenFor(membership),
  );

  return (
    <ListItem
      link={{ to: '~memberships.show', params: { membership_id: membership.id } }}
      leading={<Avatar name={user?.name} />}
      title={user?.name ?? 'Unnamed user'}
      subtitle={<Facts of={[membership.title, emailAddress, mobileNumberFormatted]} />}
      aside={
        // An email address needs a whole line of a phone.
        <div className="flex flex-wrap gap-x-3 gap-y-1 empty:hidden max-sm:min-w-28">
          {user?.isSuspendedFromDriving && <Badge tone="red">Suspended</Badge>}
          {user?.isTransmittingLocation && (
            <Badge tone="green" hasDot>
              Transmitting location
            </Badge>
          )}
          {contacts
            .filter((type) => isDefaultContact(organization, type, userId))
            .map((type) => (
              <Badge key={type} variant="outline">{`${capitalize(type)} contact`}</Badge>
            ))}
          {membership.kind === 'manager' && <Badge tone="blue">Manager</Badge>}
        </div>
      }
      actions={user && <MasqueradeBtn user={user} variant="ghost" isIconOnly />}
    />
  );
});
