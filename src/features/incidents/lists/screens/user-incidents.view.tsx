import { routeView } from '@core/router/route-view';
import { UserRoute } from '@session/perspectives/user-route';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { IncidentsPage } from '../list/incidents-page';
import { UserIncidentsRoute } from './incident-lists.route';

const ROLES = [
  { value: 'all', label: 'All', key: undefined },
  { value: 'assignee', label: 'Assigned', key: 'assigneeId' },
  { value: 'created-by', label: 'Reported', key: 'createdById' },
] as const;

export const UserIncidentsView = routeView(UserIncidentsRoute, ({ route, screen }) => {
  const { id } = route.enclosing(UserRoute);
  const key = ROLES.find(({ value }) => value === screen.subscriberType)?.key;

  return (
    <IncidentsPage
      title="Incidents"
      screen={screen}
      scope={{ user: id }}
      actions={<BtnLinkTo to="browse.incidents-feed">Feed</BtnLinkTo>}
      extraFilter={{
        test: (incident) => !key || incident[key] === id,
        control: (
          <BtnGrp<string>
            aria-label="Role"
            options={ROLES}
            selected={screen.subscriberType}
            onSelect={(role: string) => (screen.subscriberType = role)}
          />
        ),
      }}
    />
  );
});
