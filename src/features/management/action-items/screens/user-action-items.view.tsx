import { assign } from '@core/reactive/assign';
import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { useViewState } from '@core/views/use-view-state';
import { referenceTo } from '@data/server/reference-to';
import { UserRoute } from '@session/perspectives/user-route';
import { Card } from '@ui/cards/card';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { LoadedList } from '@ui/lists/loaded-list';
import { Tabs } from '@ui/navigation/tabs';
import { PageLayout } from '@ui/page/page-layout';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { ListedPages } from '@ui/states/listed-pages';
import { observer } from 'mobx-react-lite';
import { ActionItemListItem } from '../lists/action-item-list-item';
import { TAB_TITLES, UserActionItems } from '../of-user/user-action-items';
import type { UserActionItemsScreen } from '../of-user/user-action-items-screen';
import { hasActionItems, organizationName } from '../responsible-organization';
import { UserActionItemsRoute } from './user-action-items.route';

const TABS = Object.entries(TAB_TITLES).map(([id, label]) => ({ id, label }));

export const UserActionItemsView = routeView(UserActionItemsRoute, ({ screen }) => {
  const state = useViewState(UserActionItems, { userId: useRoute(UserRoute).id, screen });
  const isByOrganization = screen.selectedTab === 'organization' && !screen.q;

  const empty =
    isByOrganization && !screen.organization
      ? { title: 'Choose an organization' }
      : emptyOrNoMatches(screen, { icon: 'action-item', title: 'No action items here' });

  return (
    <PageLayout title="Action Items" icon="action-item">
      <Tabs
        aria-label="Which action items"
        tabs={TABS}
        selected={screen.selectedTab}
        onSelect={(selectedTab) => assign(screen, { selectedTab, q: '' })}
      >
        <div className="grid grid-cols-1 gap-4">
          <ListedPages value={'hasMore' in state.list ? state.list : undefined}>
            <ListFilters screen={screen} />
          </ListedPages>
          <Card title={state.title} actions={isByOrganization && <OrganizationSelect screen={screen} />}>
            <LoadedList
              aria-label={state.title}
              from={state.list}
              items={state.items}
              empty={{ ...empty, isCompact: false }}
            >
              {(item) => <ActionItemListItem item={item} showsOrganization />}
            </LoadedList>
          </Card>
        </div>
      </Tabs>
    </PageLayout>
  );
});

const OrganizationSelect = observer(function OrganizationSelect({
  screen,
}: {
  screen: UserActionItemsScreen;
}) {
  const user = useRoute(UserRoute).modelTask;

  const options = (user.value?.memberships ?? []).flatMap(({ organization }) => {
    const key = { type: organization?.modelName, id: organization?.id };

    return hasActionItems(key.type)
      ? { ...key, value: referenceTo(key), label: organizationName(organization) ?? '' }
      : [];
  });

  function choose(reference: string) {
    const { type = '', id = '' } = options.find(({ value }) => value === reference) ?? {};

    assign(screen, { organizationModelName: type, organizationId: id });
  }

  return (
    <Select<string>
      label="Organization"
      isLabelHidden
      size="sm"
      className="w-52"
      {...loadingProps(user)}
      options={options}
      value={screen.organization && referenceTo(screen.organization)}
      picksOnlyOption
      onChange={choose}
    />
  );
});
