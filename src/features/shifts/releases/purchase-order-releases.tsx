import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { ComputedTask } from '@core/tasks/computed-task';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import type { Maybe } from '@lib/values/presence';
import { asNamed } from '@platform/translation/translated';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Qr } from '@ui/media/qr';
import { FailedPart } from '@ui/states/failed-part';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

type Release = RecordOf<'material-purchase-order-release'>;

const INCLUDES = [
  'purchase-order',
  'purchase-order.unit-of-measure',
  'purchase-order.material-type',
  'purchase-order.material-supplier',
  'purchase-order.material-site',
  'redemption',
].join(',');

interface Props {
  shiftId: string;
  /** When the shift has last changed. Dispatch may then have given it its first release. */
  changedAt?: Maybe<Date>;
}

/** Shows the release codes that the driver needs at the scale. Shows nothing if the shift has no releases. */
export const PurchaseOrderReleases = observer(function PurchaseOrderReleases({ shiftId, changedAt }: Props) {
  const queryAll = useService(QueryAll);
  const load = useComputedTask([shiftId, changedAt], () =>
    queryAll.perform('material-purchase-order-release', {
      filter: { tenderJobScheduleShift: shiftId },
      include: INCLUDES,
    }),
  );

  return load.value?.length ? (
    <ReleasesCard load={load} releases={load.value} />
  ) : (
    <FailedPart heading="The releases could not be loaded" from={load} />
  );
});

interface CardProps {
  load: ComputedTask<unknown>;
  releases: readonly Release[];
}

const ReleasesCard = observer(function ReleasesCard({ load, releases }: CardProps) {
  const [isCondensed, setIsCondensed] = useState(true);
  // Asks for all releases. The changed ones would lack a release that dispatch has given to another truck, and that truck would
  // come in vain if this driver used it.
  useRefreshWhileShown(load, { every: 30_000 });

  return (
    <Card
      title="Releases"
      actions={
        <Btn
          size="sm"
          icon="qr-code"
          aria-expanded={!isCondensed}
          onClick={() => setIsCondensed(!isCondensed)}
        >
          {isCondensed ? 'Show Codes' : 'Hide Codes'}
        </Btn>
      }
    >
      <List aria-label="Releases">
        {releases.map((release) => (
          <ReleaseItem key={release.id} {...{ release, isCondensed }} />
        ))}
      </List>
    </Card>
  );
});

interface ItemProps {
  release: Release;
  isCondensed: boolean;
}

const ReleaseItem = observer(function ReleaseItem({ release, isCondensed }: ItemProps) {
  const { purchaseOrder: order, redemption, token } = release;

  return (
    <ListItem
      title={
        <span translate="no" className="font-mono text-base tracking-wider wrap-anywhere">
          {token ?? release.externalReleaseNumber}
        </span>
      }
      subtitle={
        <Facts
          of={[
            formatQuantityIn(order?.unitOfMeasure?.abbreviation, release.quantity),
            order?.materialType?.displayName ?? order?.materialType?.name,
            order?.materialSite?.name ?? order?.materialSupplier?.name,
            token && asNamed(release.externalReleaseNumber),
            redemption?.ticketNumber && `Ticket ${redemption.ticketNumber}`,
          ]}
        />
      }
      aside={<StatusBadge status={release.status} />}
    >
      {!isCondensed && token && release.status !== 'redeemed' && <Qr text={token} className="mt-3 size-48" />}
    </ListItem>
  );
});
