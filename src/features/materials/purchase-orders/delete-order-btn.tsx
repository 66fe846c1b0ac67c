import { useNavigate } from '@core/router/use-route';
import { countOf } from '@lib/text/pluralize';
import type { MaterialPurchaseOrder } from '@records/purchase-orders/material-purchase-order';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { observer } from 'mobx-react-lite';

type Props = Pick<Parameters<typeof DeleteBtn>[0], 'label' | 'size' | 'isDisabled'> & {
  order: MaterialPurchaseOrder;
};

/** Deletes an order. Its releases go with it, so a driver who has one could no longer collect the material. */
export const DeleteOrderBtn = observer(function DeleteOrderBtn({ order, ...look }: Props) {
  const navigate = useNavigate();
  const { length } = order.releases;

  return (
    <DeleteBtn
      {...look}
      model={order}
      confirmationLabel={length > 0 ? `Delete with ${countOf(length, 'release')}` : undefined}
      afterDestroy={() => navigate('~material-purchase-orders', { replace: true })}
    />
  );
});
