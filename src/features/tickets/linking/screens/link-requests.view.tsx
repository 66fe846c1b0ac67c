import { routeView } from '@core/router/route-view';
import { AlsoWaiting } from '@features/record-controls/also-waiting/also-waiting';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { FilterControl } from '@ui/filters/filter-control';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { AssignmentItem } from '../assignment-item';
import { LinkRequestsRoute } from './link-requests.route';

const STATUSES = [
  { value: 'unprocessed', label: 'Unprocessed' },
  { value: 'processed', label: 'Processed' },
  { value: 'all', label: 'All' },
];

export const LinkRequestsView = routeView(LinkRequestsRoute, ({ route, screen, modelTask }) => (
  <PageLayout
    title="Link Invoiced Requests"
    subtitle="Invoiced tickets that someone has asked to move to another shift"
    icon="link"
    toolbar={
      <div className="flex flex-wrap items-center gap-2">
        <FilterControl screen={screen} name="startOn" place="bar" />
        <BtnGrp
          aria-label="Status"
          options={STATUSES}
          selected={screen.status}
          onSelect={(status: string) => (screen.status = status)}
        />
      </div>
    }
  >
    {screen.status === 'unprocessed' && (
      <AlsoWaiting
        noun="older request"
        of={['material-transaction-shift-assignments', 'created-at']}
        filter={{ ...route.scope, 'is-processed': false }}
        firstDay={screen.period.startOn}
        zone={route.zone}
        onShow={(earliestDay) => (screen.startOn = earliestDay)}
      />
    )}

    <LoadedList
      aria-label="Requests"
      from={modelTask}
      empty={{
        icon: 'link',
        title: 'No such requests on these days',
        description:
          'Linking an invoiced ticket to another shift makes a request, since its invoice must be corrected too.',
      }}
    >
      {(assignment) => (
        <AssignmentItem
          assignment={assignment}
          showsBranch={!route.branchId}
          afterDelete={modelTask.reload}
        />
      )}
    </LoadedList>
  </PageLayout>
));
