import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { capitalize } from '@lib/text/casing';
import type { Membership } from '@records/memberships/membership';
import { tellOfShiftsAhead } from '@records/shifts/shifts-ahead';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { MasqueradeBtn } from '@ui/rights/masquerade-btn';
import { AttributeList } from '@ui/settings/attribute-list';
import { observer } from 'mobx-react-lite';
import { DefaultContactsCard } from '../card/default-contacts-card';
import { membershipSettings } from '../card/membership-settings';
import { OtherMemberships } from '../card/other-memberships';
import { MembershipAreaRoute } from './membership-area.route';
import { MembershipRoute } from './membership.route';

export const MembershipView = observer(function MembershipView() {
  const { area, canManage } = useRoute(MembershipAreaRoute);
  const sessionUser = useService(SessionUser);

  function aside(membership: Membership) {
    const { organization, user } = membership;
    if (!organization || !user) return undefined;

    return (
      <>
        <DefaultContactsCard
          organization={organization}
          userId={user.id}
          contacts={area.contacts}
          isDisabled={!canManage}
        />
        {area.type === 'broker' && <OtherMemberships membership={membership} user={user} />}
      </>
    );
  }

  return (
    <RecordPage
      from={useRoute(MembershipRoute).modelTask}
      title="Membership"
      icon="membership"
      header={(membership) => ({
        title: membership.user?.name,
        subtitle: membership.title,
        status: (
          <>
            <Badge tone={membership.isManager ? 'blue' : 'grey'}>{capitalize(membership.kind)}</Badge>
            {membership.user?.meta.is_driver_on_active_shift && <Badge tone="green">On a shift</Badge>}
            {membership.user?.meta.is_transmitting_location && (
              <Badge tone="green" hasDot>
                Transmitting location
              </Badge>
            )}
          </>
        ),
        actions: (
          <>
            {membership.user && <MasqueradeBtn user={membership.user} />}
            {canManage && (
              <BtnLinkTo to="~memberships.show.edit" icon="edit">
                Edit
              </BtnLinkTo>
            )}
          </>
        ),
        menu: (
          <>
            <MenuItem
              link={{ to: 'browse.users.show', params: { user_id: membership.userId ?? '' } }}
              icon="user"
            >
              User Profile
            </MenuItem>
            {area.type === 'trucker' && (
              <MenuItem link={{ to: '~memberships.show.time-off' }} icon="calendar">
                Time Off
              </MenuItem>
            )}
            {canManage && (
              <MenuItem link={{ to: '~memberships.show.edit.destroy' }} icon="trash-alt" isDestructive>
                Delete
              </MenuItem>
            )}
          </>
        ),
        aside: aside(membership),
      })}
    >
      {(membership) => (
        <AttributeList
          options={membershipSettings(area.type, membership, sessionUser, canManage)}
          models={{ membership, user: membership.user }}
          afterSave={(saved) => saved.isA('user') && saved.isSuspendedFromDriving && tellOfShiftsAhead(saved)}
        />
      )}
    </RecordPage>
  );
});
