import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { IncidentListItem } from '@features/incidents/of-plans/incident-list-item';
import { sortByDescending } from '@lib/lists/sort-by';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { incidentsQuery } from './incident-query';

const SHOWN_COUNT = 5;

/** Lists the open incidents that are assigned to a user, the latest first. If there are none, it shows nothing. */
export const OwnOpenIncidents = observer(function OwnOpenIncidents({ userId }: { userId: string }) {
  const store = useService(Store);
  // Loads one more than are shown, to know if there are more. It does not load them all, because some stay open for years.
  const incidents = useComputedTask(userId, (id) =>
    store.query('incident.report.incident', {
      ...incidentsQuery({ user: id, assignee: id, status: 'open' }),
      sort: '-start-at',
      page: { limit: SHOWN_COUNT + 1 },
    }),
  );
  useRefreshWhileShown(incidents);

  const own = (incidents.value ?? []).filter(
    ({ status, assigneeId }) => status === 'open' && assigneeId === userId,
  );
  if (incidents.value && own.length === 0) return null;

  return (
    <Card
      title="Open Incidents"
      subtitle={own.length > SHOWN_COUNT && `The latest ${SHOWN_COUNT}`}
      actions={
        <BtnLinkTo variant="ghost" to="browse.incidents-feed" query={{ selectedTab: 'mine', status: 'open' }}>
          See All
        </BtnLinkTo>
      }
    >
      <LoadedList
        aria-label="Open incidents"
        from={incidents}
        items={sortByDescending(own, 'startAt').slice(0, SHOWN_COUNT)}
        empty={{ title: 'No open incidents' }}
      >
        {(incident) => <IncidentListItem incident={incident} namesSubject />}
      </LoadedList>
    </Card>
  );
});
