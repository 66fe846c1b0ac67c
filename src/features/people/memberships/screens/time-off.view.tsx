import { useRoute } from '@core/router/use-route';
import { ResourceUnavailabilities } from '@features/people/unavailabilities/resource-unavailabilities';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { MembershipRoute } from './membership.route';

/** Shows when a member of a trucker cannot be scheduled. */
export const TimeOffView = observer(function TimeOffView() {
  const { modelTask } = useRoute(MembershipRoute);

  return (
    <PageLayout
      title="Time Off"
      subtitle="When this person cannot be scheduled"
      icon="calendar"
      width="narrow"
    >
      <Loaded from={modelTask}>
        {({ user }) => user && <ResourceUnavailabilities resource={user} title={user.name ?? ''} />}
      </Loaded>
    </PageLayout>
  );
});
