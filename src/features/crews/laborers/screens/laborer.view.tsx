import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { LaborerSchedule } from '@features/crews/schedules/resource-schedule';
import { WeekRoute } from '@features/crews/schedules/week-screen';
import { ResourceUnavailabilities } from '@features/people/unavailabilities/resource-unavailabilities';
import { formatDay } from '@lib/dates/format-in-zone';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { RecordPage } from '@ui/page/record-page';
import { EmptyState } from '@ui/states/empty-state';
import { Facts } from '@ui/text/facts';
import { LaborerRoute } from './laborer.route';

export const LaborerView = routeView(WeekRoute, ({ screen }) => {
  const { isManagerOfCustomer } = useService(SessionUser);
  const today = useService(NavHierarchy).today;

  return (
    <RecordPage
      from={useRoute(LaborerRoute).modelTask}
      title="Laborer"
      icon="laborer"
      header={({ user, laborers }) => ({
        title: user.name,
        subtitle: laborers[0]?.externalId,
        actions: isManagerOfCustomer && (
          <BtnLinkTo to="~laborers.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
      })}
    >
      {({ user, laborers }) => (
        <>
          <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-2">
            <Card title="Classifications">
              {laborers.length === 0 && <EmptyState isCompact title="Not a laborer of this customer" />}
              <List>
                {laborers.map((laborer) => (
                  <ListItem
                    key={laborer.id}
                    title={laborer.classificationName}
                    subtitle={
                      <Facts
                        of={[
                          laborer.craftClass?.name,
                          ...laborer.businessUnitLaborers.map((link) => link.businessUnit?.displayName),
                        ]}
                      />
                    }
                    aside={!laborer.isActive && <Badge>Inactive</Badge>}
                  />
                ))}
              </List>
            </Card>

            <Card title="Credentials">
              {user.userCredentials.length === 0 && <EmptyState isCompact title="No credentials" />}
              <List>
                {user.userCredentials.map(({ clientId, userCredentialClassificationName, expiresOn }) => (
                  <ListItem
                    key={clientId}
                    title={userCredentialClassificationName}
                    subtitle={expiresOn ? `Until ${formatDay(expiresOn)}` : 'Does not expire'}
                    aside={expiresOn && expiresOn < today && <Badge tone="red">Expired</Badge>}
                  />
                ))}
              </List>
            </Card>
          </div>

          {laborers.length > 0 && <LaborerSchedule laborers={laborers} address={screen} />}
          <ResourceUnavailabilities resource={user} />
        </>
      )}
    </RecordPage>
  );
});
