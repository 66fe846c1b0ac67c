import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import type { MaterialPurchaseOrder } from '@records/purchase-orders/material-purchase-order';
import type { MaterialPurchaseOrderRelease } from '@records/purchase-orders/material-purchase-order-release';

/** "1,060 tons" */
export function amountOf(quantity: Maybe<number>, order: Maybe<MaterialPurchaseOrder>): string {
  const unit = order?.unitOfMeasure;

  return formatQuantityIn(unit?.isTon ? 'ton' : unit?.abbrLabel, quantity);
}

/** "PO-1042 · Asphalt". The order's number is the one in the branch's other systems. */
export function orderName({ externalPurchaseOrderId, materialType, id }: MaterialPurchaseOrder): string {
  return joinPresent([externalPurchaseOrderId, materialType?.displayName], ' · ') || `#${id}`;
}

export function orderTitle(id: string): string {
  return `Material Purchase Order #${id}`;
}

export function releaseName({ token, externalReleaseNumber }: MaterialPurchaseOrderRelease): string {
  return joinPresent([token, externalReleaseNumber], ' · ') || 'Release';
}
