import { routeView } from '@core/router/route-view';
import { RefreshWhileShown } from '@data/polling/refresh-while-shown';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { ShiftItem } from '../shift-item';
import { CustomerShiftsRoute } from './customer-shifts.route';

export const CustomerShiftsView = routeView(CustomerShiftsRoute, ({ screen, modelTask }) => (
  <PageLayout title="Shifts" icon="job-schedule-shift" toolbar={<ListFilters screen={screen} />}>
    <RefreshWhileShown load={modelTask} every={5 * 60_000} />
    <LoadedList
      aria-label="Shifts"
      from={modelTask}
      empty={emptyOrNoMatches(screen, {
        icon: 'job-schedule-shift',
        title: 'No shifts yet',
        description: "A plan's shifts show here once the branch has accepted them.",
      })}
    >
      {(shift) => <ShiftItem shift={shift} perspective="customer" />}
    </LoadedList>
  </PageLayout>
));
