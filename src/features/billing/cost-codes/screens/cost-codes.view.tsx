import { routeView } from '@core/router/route-view';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { CostCodesRoute } from './cost-codes.route';

export const CostCodesView = routeView(CostCodesRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Cost Codes"
    subtitle="The accounts on which plans, time cards and tickets book their costs"
    icon="cost-code"
    toolbar={<ListFilters screen={screen} />}
    actions={
      <BtnLinkTo to="~cost-codes.new" variant="primary" icon="plus">
        New Cost Code
      </BtnLinkTo>
    }
  >
    <LoadedList
      aria-label="Cost codes"
      from={modelTask}
      empty={emptyOrNoMatches(screen, {
        icon: 'cost-code',
        title: 'No cost codes yet',
        description: 'Plans, time cards and tickets book their costs under these codes.',
      })}
    >
      {(costCode) => (
        <ListItem
          link={{ to: '~cost-codes.show', params: { cost_code_id: costCode.id } }}
          title={costCode.label}
          aside={!costCode.isActive && <Badge>Inactive</Badge>}
        />
      )}
    </LoadedList>
  </PageLayout>
));
