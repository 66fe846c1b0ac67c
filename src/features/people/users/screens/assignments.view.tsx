import { routeView } from '@core/router/route-view';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { formatJobName } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { setbackOf } from '@records/plans/status/setback-of';
import { zoneOf } from '@records/zones/zone-of';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { outsidePlanLink } from '../outside-plan-link';
import { UserPage } from '../user-page';
import { AssignmentsRoute } from './assignments.route';

export const AssignmentsView = routeView(AssignmentsRoute, function Assignments({ screen, modelTask }) {
  const formatWhen = useFormatWhen();
  // The phone may show this page again after the office has moved the work.
  useRefreshWhileShown(modelTask, { every: 5 * 60_000 });

  return (
    <UserPage title="Assignments" icon="laborer" toolbar={<ListFilters screen={screen} />}>
      {() => (
        <LoadedList
          aria-label="Assignments"
          from={modelTask}
          empty={emptyOrNoMatches(screen, {
            icon: 'laborer',
            title: 'No assignments',
            description: 'The plans on whose crew this person works show here.',
          })}
        >
          {(assignment) => {
            const { jobProductionPlan: plan, classificationName, note } = assignment;

            return (
              <ListItem
                link={plan ? outsidePlanLink(plan) : undefined}
                title={formatJobName(plan)}
                subtitle={joinPresent([setbackOf(plan), classificationName, note], ' · ')}
                aside={formatWhen(assignment.startAtEffective ?? assignment.startOnEffective, {
                  timeZone: zoneOf(assignment),
                })}
              />
            );
          }}
        </LoadedList>
      )}
    </UserPage>
  );
});
