import { isListed } from '@data/loading/record-list';
import type { MaterialPurchaseOrder } from '@records/purchase-orders/material-purchase-order';
import type { MaterialPurchaseOrderRelease } from '@records/purchase-orders/material-purchase-order-release';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ReleaseDialog } from './release-dialog';
import { ReleaseItem } from './release-item';

interface Props {
  order: MaterialPurchaseOrder;
  afterSaveRelease: () => void;
}

export const OrderReleases = observer(function OrderReleases({ order, afterSaveRelease }: Props) {
  const [opened, setOpened] = useState<{ release?: MaterialPurchaseOrderRelease }>();
  const releases = order.releases.filter(isListed);
  const unapproved = releases.filter(({ status }) => status === 'editing');

  return (
    <Card
      title="Releases"
      actions={
        <>
          {unapproved.length > 0 && (
            <Btn
              size="sm"
              onClick={() => unapproved.forEach((release) => release.approveReleaseTask.start())}
            >
              Approve All
            </Btn>
          )}
          <Btn size="sm" icon="plus" onClick={() => setOpened({})}>
            New Release
          </Btn>
        </>
      }
    >
      {releases.length === 0 ? (
        <EmptyState title="No releases yet" isCompact />
      ) : (
        <List aria-label="Releases">
          {releases.map((release) => (
            <ReleaseItem key={release.id} release={release} onEdit={() => setOpened({ release })} />
          ))}
        </List>
      )}

      {opened && (
        <ReleaseDialog {...opened} {...{ order, afterSaveRelease }} onClose={() => setOpened(undefined)} />
      )}
    </Card>
  );
});
