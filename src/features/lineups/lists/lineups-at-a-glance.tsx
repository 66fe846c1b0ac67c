import { useService } from '@core/services/use-service';
import { DispatchStatuses } from '@features/lineups/dispatching/dispatch-statuses';
import { SessionUser } from '@session/user/session-user';
import { observer } from 'mobx-react-lite';
import { UpcomingLineups } from './upcoming-lineups';

interface Props {
  scope: string;
  organizationId: string;
}

/** Shows the lineups on the page of an organization, to users who work with them. */
export const LineupsAtAGlance = observer(function LineupsAtAGlance({ scope, organizationId }: Props) {
  const { userId, isMemberOfBranch, isManagerOfCustomer, isManagerOfTrucker } = useService(SessionUser);

  if (scope === 'branch' && isMemberOfBranch)
    return <UpcomingLineups of={{ broker: organizationId }} pollerName="overview" />;
  if (scope === 'customer' && isManagerOfCustomer)
    return <UpcomingLineups of={{ customer: organizationId }} />;
  if (scope === 'trucker' && isManagerOfTrucker && userId) return <DispatchStatuses userId={userId} />;

  return null;
});
