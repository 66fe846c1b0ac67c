import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { validDay } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { formatCurrency } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { isPresent } from '@lib/values/presence';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { formatDays } from '../format-days';
import { RentalTeam } from '../rental-team';
import { RentalsRoute } from './rentals.route';

export const RentalsView = routeView(RentalsRoute, ({ route, screen }) => {
  const queryAll = useService(QueryAll);
  const formatInPlace = useFormatInPlace();
  const today = useService(NavHierarchy).today;
  const canEdit = useService(SessionUser).isUserBranchManager;
  const broker = route.param('branch_id');
  const chosenDay = validDay(screen.endOnMin);
  const endOnMin = chosenDay ?? today;
  const endOnMax = validDay(screen.endOnMax);

  const { current: loading } = useComputedTask(
    { broker, ...screen.filter, 'end-on-planned-min': endOnMin },
    function* (filter) {
      const load = (wanted: object) =>
        queryAll.perform('equipment-rental', {
          filter: wanted,
          include: 'equipment-classification,equipment-supplier,equipment,equipment.organization,broker',
          meta: { equipment: 'last_timesheetable_requirement_start_at_effective' },
        });
      const ending = yield* load(filter);
      if (chosenDay || (screen.status && screen.status !== 'active')) return ending;

      // Adds the machines that are kept longer than planned, because they still cost money.
      return uniq([...ending, ...(yield* load({ broker, ...screen.filter, status: 'active' }))]);
    },
  );
  const rentals = loading.value?.filter(
    (rental) =>
      isListed(rental) && screen.equipmentStatus !== (rental.equipment?.isActive ? 'inactive' : 'active'),
  );

  return (
    <PageLayout
      title="Equipment Rentals"
      subtitle={joinPresent(
        [
          `Planned to end on or after ${formatDay(endOnMin)}`,
          endOnMax && `and until ${formatDay(endOnMax)}`,
          !chosenDay && 'or still out',
        ],
        ', ',
      )}
      icon="key"
      toolbar={<ListFilters screen={screen} />}
      aside={<RentalTeam branchId={broker} canEdit={canEdit} />}
      actions={
        <>
          <BtnLinkTo to="~equipment-suppliers">Suppliers</BtnLinkTo>
          {canEdit && (
            <BtnLinkTo to="~equipment-rentals.new" variant="primary" icon="plus">
              New Rental
            </BtnLinkTo>
          )}
        </>
      }
    >
      <LoadedList
        aria-label="Rentals"
        from={loading}
        items={sortBy(rentals, 'endOnPlanned')}
        empty={emptyOrNoMatches(screen, {
          icon: 'key',
          title: 'No current rentals',
          description: 'Keep track of what the branch rents, from whom and at what cost.',
        })}
      >
        {(rental) => {
          const lastUsedAt = rental.equipment?.lastTimesheetableRequirementStartAtEffective;

          return (
            <ListItem
              link={{ to: '~equipment-rentals.show', params: { equipment_rental_id: rental.id } }}
              title={rental.equipment?.displayName || rental.equipmentClassification?.name}
              subtitle={
                <Facts
                  of={[
                    rental.equipmentSupplier?.name,
                    formatDays(rental.startOn ?? rental.startOnPlanned, rental.endOn ?? rental.endOnPlanned),
                    isPresent(rental.approximateCostPerDay) &&
                      `${formatCurrency(rental.approximateCostPerDay)} a day`,
                    lastUsedAt && `Last used ${formatInPlace(lastUsedAt, 'll', zoneOf(rental))}`,
                  ]}
                />
              }
              aside={<StatusBadge status={rental.status} />}
            />
          );
        }}
      </LoadedList>
    </PageLayout>
  );
});
