import { routeView } from '@core/router/route-view';
import type { CostIndex } from '@records/rates/cost-index';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { SearchInput } from '@ui/inputs/search-input';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { GrantedRights } from '@ui/rights/granted-rights';
import { CostIndexesRoute } from './cost-indexes.route';

export const CostIndexesView = routeView(CostIndexesRoute, ({ route, screen, modelTask }) => {
  return (
    <PageLayout
      title="Cost Indexes"
      subtitle="Prices, such as that of fuel, which rates can follow"
      icon="trend-up"
      toolbar={
        <SearchInput
          placeholder="Search by name"
          value={screen.costIndexSearchQuery}
          onSearch={(text) => (screen.costIndexSearchQuery = text)}
        />
      }
      actions={
        <GrantedRights granted={['isUserBranchManager']}>
          <BtnLinkTo to="~cost-indexes.new" variant="primary" icon="plus">
            New Cost Index
          </BtnLinkTo>
        </GrantedRights>
      }
    >
      <LoadedList
        aria-label="Cost indexes"
        from={modelTask}
        items={route.costIndexes}
        empty={
          screen.costIndexSearchQuery
            ? { icon: 'search', title: 'No cost index has such a name' }
            : {
                icon: 'trend-up',
                title: 'No cost indexes yet',
                description:
                  'A cost index is a series of values, such as the weekly price of diesel, that rates can follow.',
              }
        }
      >
        {(index) => (
          <ListItem
            link={{ to: '~cost-indexes.show', params: { cost_index_id: index.id } }}
            title={index.name}
            subtitle={index.description}
            aside={todaysValue(index)}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});

function todaysValue({ entries }: CostIndex) {
  const entry = entries.find(({ isActive }) => isActive);

  return entry ? (
    <span className="wrap-anywhere tabular-nums">{entry.value} today</span>
  ) : (
    <Badge tone="yellow">No value today</Badge>
  );
}
