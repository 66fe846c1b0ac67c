import { useService } from '@core/services/use-service';
import { useFormatDateTime, useFormatWhen } from '@platform/time/use-format-date-time';
import type { User } from '@records/users/user';
import { TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { contactsOfUser } from './contacts-of-user';
import { DarkModeSwitch, NotificationFeedSwitch } from './preferences/preference-switches';
import { UserDuplicates } from './user-duplicates';

export const UserProfile = observer(function UserProfile({ user }: { user: User }) {
  const formatDateTime = useFormatDateTime();
  const formatWhen = useFormatWhen();
  const { emailAddress, mobileNumberFormatted } = contactsOfUser(useService(SessionUser), user);
  const referenceDataEntries = Object.entries(user.referenceData ?? {});
  const roles = [
    user.isAdmin && 'Administrator',
    user.meta.is_driver && 'Driver',
    user.meta.is_laborer && 'Laborer',
  ];

  return (
    <>
      <UserDuplicates user={user} />

      <Card title="Details">
        <CardRow label="Name">{user.name}</CardRow>
        <CardRow label="Email address">{emailAddress}</CardRow>
        <CardRow label="Mobile number">{mobileNumberFormatted}</CardRow>
        <CardRow label="Time zone">{user.timeZoneId?.replaceAll('_', ' ')}</CardRow>
        <CardRow label="Roles">{roles.filter(Boolean).join(', ')}</CardRow>
        {user.isSuspendedFromDriving && (
          <CardRow label="Driving">
            <Badge tone="red">Suspended</Badge>
          </CardRow>
        )}
        <CardRow label="Joined">{formatDateTime(user.createdAt, 'll')}</CardRow>
      </Card>

      {user.meta.current_user_can_update && (
        <Card title="Preferences">
          <NotificationFeedSwitch user={user} />
          <DarkModeSwitch user={user} />
        </Card>
      )}

      {user.truckerReferrals.length > 0 && (
        <Card title="Referred Truckers">
          <List aria-label="Referred truckers">
            {user.truckerReferrals.map(({ id, trucker, referredOn }) => (
              <ListItem
                key={id}
                icon="trucker"
                title={trucker?.companyName}
                aside={formatWhen(referredOn)}
                link={{
                  to: TRUCKER,
                  params: { branch_id: trucker?.brokerId ?? '', trucker_id: trucker?.id ?? '' },
                }}
              />
            ))}
          </List>
        </Card>
      )}

      {referenceDataEntries.length > 0 && (
        <Card title="Reference Data">
          {referenceDataEntries.map(([label, value]) => (
            <CardRow key={label} label={label}>
              {value}
            </CardRow>
          ))}
        </Card>
      )}
    </>
  );
});
