import { routeView } from '@core/router/route-view';
import { useParam } from '@core/router/use-route';
import { RefreshWhileShown } from '@data/polling/refresh-while-shown';
import { TruckerReleases } from '@features/materials/purchase-orders/releases/trucker-releases';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { ShiftItem } from '../shift-item';
import { TruckerShiftsRoute } from './trucker-shifts.route';

export const TruckerShiftsView = routeView(TruckerShiftsRoute, ({ screen, modelTask }) => (
  <PageLayout title="Shifts" icon="job-schedule-shift" toolbar={<ListFilters screen={screen} />}>
    {/* The branch moves shifts, and the trucker goes by this list when it tells its drivers. */}
    <RefreshWhileShown load={modelTask} every={5 * 60_000} />
    <TruckerReleases truckerId={useParam('trucker_id')} />
    <LoadedList
      aria-label="Shifts"
      from={modelTask}
      empty={emptyOrNoMatches(screen, {
        icon: 'job-schedule-shift',
        title: 'No shifts yet',
        description: 'The shifts of the tenders that you accept show here.',
      })}
    >
      {(shift) => <ShiftItem shift={shift} perspective="trucker" />}
    </LoadedList>
  </PageLayout>
));
