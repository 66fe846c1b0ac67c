import { routeView } from '@core/router/route-view';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { MyShiftItem } from '../my-shift-item';
import { MyShiftsRoute } from './my-shifts.route';

export const MyShiftsView = routeView(MyShiftsRoute, ({ route, screen, modelTask }) => {
  // A driver's phone may open with this page in the morning, after the office has moved a shift in the evening.
  useRefreshWhileShown(modelTask, { every: 5 * 60_000 });

  return (
    <PageLayout title="My Shifts" icon="job-schedule-shift" toolbar={<ListFilters screen={screen} />}>
      <LoadedList
        aria-label="Shifts"
        from={modelTask}
        // Leaves out shifts that the driver has refused since the load.
        items={modelTask.value?.filter(
          ({ sellerOperationsContactId }) => sellerOperationsContactId === route.userId,
        )}
        empty={emptyOrNoMatches(screen, {
          icon: 'job-schedule-shift',
          title: 'No shifts yet',
          description: 'A shift shows here once a dispatcher has assigned it to you.',
        })}
      >
        {(shift) => <MyShiftItem shift={shift} />}
      </LoadedList>
    </PageLayout>
  );
});
