import { routeView } from '@core/router/route-view';
import { useViewState } from '@core/views/use-view-state';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { Switch } from '@ui/inputs/switch';
import { useMedia } from '@ui/layout/use-media';
import { List } from '@ui/lists/list';
import { PageLayout } from '@ui/page/page-layout';
import { ListedPages } from '@ui/states/listed-pages';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { ActionItemListItem } from '../lists/action-item-list-item';
import { ActionItemsLoader } from '../lists/action-items-loader';
import type { ActionItemsScreen } from '../lists/action-items-screen';
import { ActionItemsTable } from '../lists/action-items-table';
import { MANAGEMENT_ROUTES } from '../responsible-organization';
import { ActionItemsRoute } from './action-items.route';

const LIST_STYLES = [
  { value: 'table', label: 'Table' },
  { value: 'list', label: 'List' },
];

const SWITCHES = [
  ['isShowingIncidentRelatedItems', 'From incidents'],
  ['isShowingProjectSourced', 'From projects'],
  ['isShowingDescription', 'Descriptions'],
] as const;

export const ActionItemsView = routeView(ActionItemsRoute, ({ screen }) => {
  const { pages } = useViewState(ActionItemsLoader, { filter: screen.serverFilter });
  const { isXs } = useMedia();
  const look = {
    showsOrganization: screen.hasSeveralOrganizations,
    showsDescription: screen.isShowingDescription,
  };

  // For a search, shows only items that the server has returned, because the client cannot search.
  const items = screen.filteredActionItems.filter((item) => !screen.q.trim() || pages.value?.includes(item));

  return (
    <PageLayout
      title="Action Items"
      icon="action-item"
      width="full"
      toolbar={
        <ListedPages value={pages}>
          <Toolbar screen={screen} />
        </ListedPages>
      }
      actions={
        screen.inView && (
          <BtnLinkTo
            to={`${MANAGEMENT_ROUTES[screen.inView.type]}.action-items.new`}
            variant="primary"
            icon="plus"
          >
            New Action Item
          </BtnLinkTo>
        )
      }
    >
      <LoadedItems
        from={pages}
        items={items}
        showsHeld
        empty={emptyOrNoMatches(screen, {
          icon: 'action-item',
          title: 'No open action items',
          description:
            'An action item is something that somebody must do. Add one, or raise it from an incident.',
        })}
      >
        {(rows) =>
          screen.listStyle === 'table' && !isXs ? (
            <ActionItemsTable items={rows} {...look} />
          ) : (
            <List aria-label="Action items">
              {rows.map((item) => (
                <ActionItemListItem key={item.id} item={item} {...look} />
              ))}
            </List>
          )
        }
      </LoadedItems>
    </PageLayout>
  );
});

const Toolbar = observer(function Toolbar({ screen }: { screen: ActionItemsScreen }) {
  return (
    <>
      <ListFilters screen={screen} />
      <fieldset aria-label="Show" className="flex w-full min-w-0 flex-wrap items-center gap-x-5">
        {SWITCHES.map(([name, label]) => (
          <Switch key={name} label={label} value={screen[name]} onChange={(isOn) => (screen[name] = isOn)} />
        ))}
        <BtnGrp
          aria-label="Layout"
          size="sm"
          className="ml-auto max-sm:hidden"
          options={LIST_STYLES}
          selected={screen.listStyle}
          onSelect={(style: string) => screen.changeParam('listStyle', style)}
        />
      </fieldset>
    </>
  );
});
