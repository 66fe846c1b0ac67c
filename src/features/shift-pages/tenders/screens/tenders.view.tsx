import { routeView } from '@core/router/route-view';
import { OpenOffers } from '@features/shifts/offered-tenders/open-offers';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { TenderListItem } from '../tender-list-item';
import { TendersRoute } from './tenders.route';

export const TendersView = routeView(TendersRoute, ({ route, screen, modelTask }) => (
  <PageLayout title="Tenders" icon="tender" toolbar={<ListFilters screen={screen} shownCount={3} />}>
    {route.isTruckers && !screen.isFiltered && (
      <>
        <OpenOffers truckerId={route.param('trucker_id')} afterSave={modelTask.reload} />
        <h2 className="font-semibold">All tenders</h2>
      </>
    )}

    <LoadedList
      aria-label="Tenders"
      from={modelTask}
      empty={emptyOrNoMatches(screen, {
        icon: 'tender',
        title: 'No tenders yet',
        description: route.isTruckers
          ? 'A tender is an offer of shifts. Those that the branch sends you will show here.'
          : "A tender orders a plan's shifts from the branch. Dispatching a lineup makes them.",
      })}
    >
      {(tender) => <TenderListItem tender={tender} />}
    </LoadedList>
  </PageLayout>
));
