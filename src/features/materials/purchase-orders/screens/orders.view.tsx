import { routeView } from '@core/router/route-view';
import { countOf } from '@lib/text/pluralize';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { amountOf, orderName } from '../order-labels';
import { OrdersRoute } from './orders.route';

export const OrdersView = routeView(OrdersRoute, ({ route, screen, modelTask }) => (
  <PageLayout
    title="Material Purchase Orders"
    subtitle="Material bought ahead, which drivers fetch release by release"
    icon="purchase-order"
    toolbar={<ListFilters screen={screen} />}
    actions={
      <BtnLinkTo to="~material-purchase-orders.new" variant="primary" icon="plus">
        New Purchase Order
      </BtnLinkTo>
    }
  >
    <LoadedList
      aria-label="Purchase orders"
      from={modelTask}
      empty={emptyOrNoMatches(screen, {
        icon: 'purchase-order',
        title: 'No open purchase orders',
        description: 'An order buys material from a supplier. Truckers collect it in releases.',
      })}
    >
      {(order) => (
        <ListItem
          link={{ to: '~material-purchase-orders.show', params: { material_purchase_order_id: order.id } }}
          title={orderName(order)}
          subtitle={
            <Facts
              of={[
                amountOf(order.quantity, order),
                countOf(order.releases.length, 'release'),
                order.materialSite?.name ?? order.materialSupplier?.name,
                !route.params.customer_id && order.customer?.companyName,
              ]}
            />
          }
          aside={<StatusBadge status={order.status} />}
        />
      )}
    </LoadedList>
  </PageLayout>
));
