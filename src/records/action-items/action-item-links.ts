import { Admission } from '@core/router/admission';
import type { LinkTarget } from '@core/router/link-target';
import type { RecordOf } from '@core/store/record-types';

const LISTS = {
  broker: { to: 'browse.branches.show.management.action-items', param: 'branch_id' },
  customer: { to: 'browse.branches.show.customers.show.management.action-items', param: 'customer_id' },
  'material-supplier': {
    to: 'browse.branches.show.material-suppliers.show.management.action-items',
    param: 'material_supplier_id',
  },
} as const;

/**
 * Returns links to an action item's page, and to the list of the organization that is responsible for it. Everybody on an item's
 * team may open the item, but not everybody the pages of this organization. The others see the item on the branch's page.
 */
export function actionItemLinks(
  item: RecordOf<'action-item'>,
): Record<'list' | 'show', LinkTarget> | undefined {
  const [, place] =
    Object.entries(LISTS).find(([type]) => type === item.responsibleOrganizationModelName) ?? [];
  if (!place) return undefined;

  const branch = { branch_id: item.brokerId ?? null };
  const params = { ...branch, [place.param]: item.responsibleOrganizationId };
  const show = { to: `${place.to}.show`, params: { ...params, action_item_id: item.id } } as const;

  return {
    list: { to: place.to, params },
    show: item.use(Admission).isOpen(show)
      ? show
      : { to: `${LISTS.broker.to}.show`, params: { ...branch, action_item_id: item.id } },
  };
}

/** Returns a link to an action item's page below another record, such as an incident. `host` is the link without the item. */
export function actionItemLinkBelow(host: LinkTarget, { id }: RecordOf<'action-item'>): LinkTarget {
  return { ...host, params: { ...host.params, action_item_id: id } };
}
