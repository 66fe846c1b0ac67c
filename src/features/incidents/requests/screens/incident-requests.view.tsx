import { routeView } from '@core/router/route-view';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { decide } from '../decisions';
import { RequestListItem } from '../request-list-item';
import { IncidentRequestsRoute } from './incident-requests.route';

const VIEWS = [
  { value: 'pending', label: 'Pending' },
  { value: 'approved', label: 'Approved' },
];

export const IncidentRequestsView = routeView(IncidentRequestsRoute, ({ route, screen, modelTask }) => {
  // Until somebody decides on a request, its driver can change or cancel it.
  useRefreshWhileShown(modelTask);

  return (
    <PageLayout
      title="Driver Incident Requests"
      subtitle="Incidents that drivers ask for from their shifts"
      icon="incident"
      actions={
        <BtnGrp
          aria-label="Requests"
          options={VIEWS}
          selected={screen.selectedView}
          onSelect={(view: string) => screen.changeParam('selectedView', view)}
        />
      }
      toolbar={<ListFilters screen={screen} />}
    >
      <LoadedList
        aria-label="Incident requests"
        from={modelTask}
        items={route.requests}
        showsHeld
        empty={emptyOrNoMatches(screen, {
          icon: 'incident',
          title: screen.status === 'approved' ? 'No approved requests' : 'No pending requests',
          description: 'Drivers ask for incidents from their shifts.',
        })}
      >
        {(request) => (
          <RequestListItem
            request={request}
            namesDriver
            link={{ to: '~incident-requests.show', params: { incident_request_id: request.id } }}
            actions={
              request.status === 'submitted' && (
                <ClickTaskButton size="sm" icon="check" onClick={() => decide(request, 'approve')}>
                  Approve
                </ClickTaskButton>
              )
            }
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
