import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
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
import { ShiftReleases, type ShiftReleasesProps } from './shift-releases';

/** Shows the release codes that the driver needs at the scale. Shows nothing if the shift has no releases. */
export const PurchaseOrderReleases = observer(function PurchaseOrderReleases(props: ShiftReleasesProps) {
  const load = useViewState(ShiftReleases, props);
  const { releases } = load;
  const [isCondensed, setIsCondensed] = useState(true);

  if (releases.length === 0) return <FailedPart heading="The releases could not be loaded" from={load} />;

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
  release: RecordOf<'material-purchase-order-release'>;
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
