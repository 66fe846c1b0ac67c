import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { addDays } from '@lib/dates/day';
import { instantAt } from '@lib/dates/time-of-day';
import { sortByDescending } from '@lib/lists/sort-by';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { TRUCKER } from '@session/navigation/perspectives';
import { Card } from '@ui/cards/card';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { Facts } from '@ui/text/facts';
import { matchingTrailers } from '../trailer-filters';
import { TrailerSummary } from '../trailer-summary';
import { BranchTrailersRoute } from './branch-trailers.route';

export const BranchTrailersView = routeView(BranchTrailersRoute, ({ route, screen }) => {
  const formatDateTime = useFormatDateTime();
  const { timeZoneId } = useService(NavHierarchy);
  const broker = route.param('branch_id');
  const startOf = (day: string) => instantAt(day, '00:00', timeZoneId).toISOString();

  const { current: added } = useQueryAll('trailer', {
    filter: {
      broker,
      'created-at-min': startOf(screen.period.startOn),
      'created-at-max': startOf(addDays(screen.period.endOn, 1)),
    },
    include: 'trailer-classification,tractor,trucker',
  });
  const trailers = matchingTrailers(added.value ?? [], screen).filter(
    ({ trucker }) => screen.isManaged !== String(!trucker?.isManaged),
  );

  return (
    <PageLayout
      title="Trailers"
      icon="trailer"
      toolbar={<ListFilters screen={screen} />}
      aside={<TrailerSummary branchId={broker} />}
    >
      <Card title="Added in These Days">
        <LoadedList
          aria-label="Trailers"
          from={added}
          items={sortByDescending(trailers, 'createdAt')}
          empty={emptyOrNoMatches(screen, { icon: 'trailer', title: 'No trailers were added' })}
        >
          {(trailer) => (
            <ListItem
              link={{
                to: `${TRUCKER}.equipment.trailers.show`,
                params: { trucker_id: trailer.truckerId, trailer_id: trailer.id },
              }}
              title={trailer.number}
              subtitle={<Facts of={[trailer.trailerClassification?.name, trailer.trucker?.companyName]} />}
              aside={formatDateTime(trailer.createdAt, 'll')}
            />
          )}
        </LoadedList>
      </Card>
    </PageLayout>
  );
});
