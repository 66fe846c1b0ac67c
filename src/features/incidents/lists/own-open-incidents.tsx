import { useService } from '@core/services/use-service';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { IncidentListItem } from '@features/incidents/of-plans/incident-list-item';
import { addDays } from '@lib/dates/day';
import { sortByDescending } from '@lib/lists/sort-by';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useIncidents } from './incident-query';

const DAYS_BACK = 30;
const SHOWN_COUNT = 5;

/** The open incidents that somebody has to see to, the latest first. It draws nothing when there are none. */
export const OwnOpenIncidents = observer(function OwnOpenIncidents({ userId }: { userId: string }) {
  const today = useService(NavHierarchy).today;
  const incidents = useIncidents(
    { startOn: addDays(today, -DAYS_BACK), endOn: today },
    { user: userId, status: 'open' },
  );
  useRefreshWhileShown(incidents);

  const own = (incidents.value ?? []).filter(
    ({ status, assigneeId }) => status === 'open' && assigneeId === userId,
  );
  if (incidents.value && own.length === 0) return null;

  return (
    <Card
      title="Open Incidents"
      subtitle={own.length > SHOWN_COUNT && `The latest ${SHOWN_COUNT} of ${own.length}`}
      actions={
        <BtnLinkTo variant="ghost" to="browse.users.show.incidents" params={{ user_id: userId }}>
          All Incidents
        </BtnLinkTo>
      }
    >
      <LoadedList
        aria-label="Open incidents"
        from={incidents}
        items={sortByDescending(own, 'startAt').slice(0, SHOWN_COUNT)}
        empty={{ title: 'No open incidents' }}
      >
        {(incident) => <IncidentListItem incident={incident} namesPlan />}
      </LoadedList>
    </Card>
  );
});
