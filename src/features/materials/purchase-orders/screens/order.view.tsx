import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { trySave } from '@data/persistence/try-save';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { yesNo } from '@lib/labels/value-labels';
import { sumBy } from '@lib/numbers/statistics';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { DeleteOrderBtn } from '../delete-order-btn';
import { amountOf, orderTitle } from '../order-labels';
import { OrderReleases } from '../releases/order-releases';
import { OrderRoute } from './order.route';

export const OrderView = observer(function OrderView() {
  const route = useRoute(OrderRoute);
  const formatWhen = useFormatWhen();
  const { timeZoneId: timeZone } = useService(NavHierarchy);
  // Trucks redeem releases all day, and the buyer wants to know how much is left.
  useRefreshWhileShown(route.modelTask);

  return (
    <RecordPage
      from={route.modelTask}
      title={orderTitle(route.id)}
      icon="purchase-order"
      header={(order) => ({
        subtitle: order.materialType?.displayName,
        status: <StatusBadge status={order.status} />,
        actions: (
          <>
            <BtnLinkTo to="~material-purchase-orders.show.edit" icon="edit">
              Edit
            </BtnLinkTo>
            {order.status === 'approved' ? (
              <ClickTaskButton onClick={() => trySave(order, { status: 'editing' })}>
                Unapprove
              </ClickTaskButton>
            ) : (
              <ClickTaskButton variant="primary" onClick={() => trySave(order, { status: 'approved' })}>
                Approve
              </ClickTaskButton>
            )}
            <DeleteOrderBtn order={order} />
          </>
        ),
      })}
    >
      {(order) => (
        <>
          <Card>
            <CardCells>
              <CardCell label="Ordered">{amountOf(order.quantity, order)}</CardCell>
              <CardCell label="In releases">{amountOf(sumBy(order.releases, 'quantity'), order)}</CardCell>
              <CardCell label="Redeemed">
                {amountOf(
                  sumBy(
                    order.releases.filter(({ status }) => status === 'redeemed'),
                    'quantity',
                  ),
                  order,
                )}
              </CardCell>
            </CardCells>
          </Card>

          <OrderReleases order={order} afterSaveRelease={route.modelTask.reload} />

          <Card title="Details">
            <CardRow label="Customer">{order.customer?.companyName}</CardRow>
            {order.jobSite && <CardRow label="Job site">{order.jobSite.name}</CardRow>}
            <CardRow label="Supplier">{order.materialSupplier?.name}</CardRow>
            <CardRow label="Material site">{order.materialSite?.name}</CardRow>
            <CardRow label="Tickets from">{formatWhen(order.transactionAtMin, { timeZone })}</CardRow>
            <CardRow label="Tickets until">{formatWhen(order.transactionAtMax, { timeZone })}</CardRow>
            <CardRow label="Purchase order number">{order.externalPurchaseOrderId}</CardRow>
            <CardRow label="Sales order number">{order.externalSalesOrderId}</CardRow>
            <CardRow label="Redeemed at the supplier">{yesNo(order.isManagingRedemption)}</CardRow>
          </Card>
        </>
      )}
    </RecordPage>
  );
});
