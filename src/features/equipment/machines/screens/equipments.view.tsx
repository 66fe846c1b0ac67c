import { routeView } from '@core/router/route-view';
import { useQueryAll } from '@data/loading/use-query-all';
import { useGrowingList } from '@features/crews/resource-pane/use-growing-list';
import { crewSearch } from '@lib/hauling/searches';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { ListSection } from '@ui/lists/list-section';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { Facts } from '@ui/text/facts';
import { useOwner } from '../use-owner';
import { EquipmentsRoute } from './equipments.route';

export const EquipmentsView = routeView(EquipmentsRoute, ({ screen }) => {
  const owner = useOwner();

  const inactive = useQueryAll('equipment-for-selection', {
    filter: { organization: owner.key, 'is-active': false },
    include: 'equipment-classification,organization',
  });
  const from = screen.view === 'inactive' ? inactive : owner.equipment;
  const pieces = crewSearch(
    sortBy('arrived' in from ? from.arrived : from.value, 'classificationName'),
    screen.q,
  ).filter(({ isRented }) => isRented || screen.view !== 'rented');
  const { shown, more } = useGrowingList(pieces);

  return (
    <PageLayout
      title="Equipment"
      icon="equipment"
      toolbar={<ListFilters screen={screen} />}
      actions={
        <BtnLinkTo to="~equipments.new" variant="primary" icon="plus">
          Add Equipment
        </BtnLinkTo>
      }
    >
      <LoadedItems
        from={from}
        items={shown}
        showsHeld
        empty={emptyOrNoMatches(screen, {
          icon: 'equipment',
          title: 'No equipment yet',
          description: 'Add your machines to put them on plans.',
        })}
      >
        {() => (
          <List aria-label="Equipment">
            {[...groupToMap(shown, ({ classificationName }) => classificationName ?? 'Unclassified')].map(
              ([name, group]) => (
                <ListSection key={name} title={name}>
                  {group.map((piece) => (
                    <ListItem
                      key={piece.id}
                      link={{ to: '~equipments.show', params: { equipment_id: piece.id } }}
                      title={piece.nickname}
                      subtitle={<Facts of={[piece.externalId, piece.groupName]} />}
                      aside={piece.isRented && <Badge>Rented</Badge>}
                    />
                  ))}
                </ListSection>
              ),
            )}
          </List>
        )}
      </LoadedItems>
      {more}
    </PageLayout>
  );
});
