import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { orderName } from '@features/materials/purchase-orders/order-labels';
import { ReleaseDialog } from '@features/materials/purchase-orders/releases/release-dialog';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { dayOf } from '@lib/dates/day';
import { groupToMap } from '@lib/lists/group-by';
import { arraysEqual } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import type { MaterialPurchaseOrderRelease as Release } from '@records/purchase-orders/material-purchase-order-release';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { Switch } from '@ui/inputs/switch';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadedItems } from '@ui/states/loaded-items';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { ReleaseStaging } from './release-staging';

const INCLUDES = [
  'trucker,tender-job-schedule-shift,purchase-order',
  ...['broker', 'customer', 'material-site', 'material-supplier', 'material-type'].map(
    (path) => `purchase-order.${path}`,
  ),
].join(',');

interface Props {
  branchId: string;
  customerId: string | undefined;
  window: { startAtMin: Date; startAtMax: Date };
}

export const ReleasesCard = observer(function ReleasesCard(props: Props) {
  return (
    <Card>
      <ReleaseSections {...props} />
    </Card>
  );
});

/**
 * Lists the approved releases that no shift has yet. Staging some of them marks the shifts that can take them. Put this in a
 * card.
 */
export const ReleaseSections = observer(function ReleaseSections(props: Props) {
  const { stagedReleases, clear } = useService(ReleaseStaging);
  useEffect(() => clear, [clear]);

  return (
    <>
      <CardSection title="Releases" isInitiallyOpen={false}>
        <FreeReleases {...props} />
      </CardSection>

      {stagedReleases.length > 0 && (
        <CardBody className="flex items-center justify-between gap-3 bg-accent-soft">
          <output>
            {countOf(stagedReleases.length, 'release')} staged. Accepted shifts that match show a Tie button.
          </output>
          <Btn size="sm" onClick={clear}>
            Done
          </Btn>
        </CardBody>
      )}
    </>
  );
});

const FreeReleases = observer(function FreeReleases({ branchId, customerId, window }: Props) {
  const staging = useService(ReleaseStaging);
  const { branchTimeZoneId: zone } = useService(NavHierarchy);
  const [isFilteringCustomer, setFilteringCustomer] = useState(false);

  const filter = {
    active: 'true',
    broker: branchId,
    'is-assigned': false,
    ...(customerId && { 'valid-for-customer': customerId }),
    ...(customerId && isFilteringCustomer && { customer: customerId }),
  };
  const load = useQueryAll('material-purchase-order-release', { filter, include: INCLUDES });
  // Trucks use releases all day. The plant would turn away a truck that is given a used one.
  useRefreshWhileShown(load);

  const free = (load.value ?? []).filter(
    (release) => release.status === 'approved' && !release.isAssignedToShift,
  );
  const groups = [
    ...groupToMap(free, (release) => `${release.purchaseOrderId ?? ''} ${release.truckerId ?? ''}`),
  ];
  const stage = (releases: readonly Release[]) =>
    staging.stageTask.start(releases, {
      // On the branch's lineups, the shifts are of all customers. But an order may be for one customer alone.
      customerId: customerId ?? releases[0]?.purchaseOrder?.customerId,
      startAtMin: dayOf(window.startAtMin, zone),
      startAtMax: dayOf(window.startAtMax, zone),
    });

  return (
    <div className="divide-y">
      {customerId && (
        <CardBody>
          <Switch
            label="Only this customer's orders"
            value={isFilteringCustomer}
            onChange={setFilteringCustomer}
          />
        </CardBody>
      )}
      <LoadedItems from={load} items={free} empty={{ title: 'No free releases', isCompact: true }}>
        {() => (
          <List size="xs" aria-label="Free releases">
            {groups.map(([key, releases]) => (
              <ReleaseGroup key={key} releases={releases} stage={stage} />
            ))}
          </List>
        )}
      </LoadedItems>
      <NewRelease {...{ branchId, customerId, window }} afterSaveRelease={load.retry} />
    </div>
  );
});

interface GroupProps {
  /** The releases of one order for one trucker. */
  releases: readonly Release[];
  stage: (releases: readonly Release[]) => void;
}

const ReleaseGroup = observer(function ReleaseGroup({ releases, stage }: GroupProps) {
  const { stagedReleases } = useService(ReleaseStaging);
  const [wanted, setWanted] = useState(1);
  const quantity = Math.min(wanted, releases.length);
  const order = releases[0]?.purchaseOrder;

  return (
    <ListItem
      title={order?.materialType?.displayName ?? 'Any material'}
      subtitle={
        <Facts
          of={[
            order?.externalPurchaseOrderId,
            countOf(releases.length, 'release'),
            order?.materialSite?.name ?? order?.materialSupplier?.name,
            releases[0]?.trucker?.companyName,
          ]}
        />
      }
      actions={
        <>
          <Btn
            size="sm"
            icon="minus"
            aria-label="Fewer"
            isDisabled={quantity === 1}
            onClick={() => setWanted(quantity - 1)}
          />
          <Btn size="sm" onClick={() => stage(releases.slice(0, quantity))}>
            {arraysEqual(releases.slice(0, quantity), stagedReleases) ? 'Unstage' : 'Stage'} {quantity}
          </Btn>
          <Btn
            size="sm"
            icon="plus"
            aria-label="More"
            isDisabled={quantity === releases.length}
            onClick={() => setWanted(quantity + 1)}
          />
        </>
      }
    />
  );
});

/** Creates a release of any order that is valid on the lineup's days, also if none of its releases is free. */
const NewRelease = observer(function NewRelease({
  branchId,
  customerId,
  window,
  afterSaveRelease,
}: Props & { afterSaveRelease: () => void }) {
  const { branchTimeZoneId: zone } = useService(NavHierarchy);
  const [orderId, setOrderId] = useState<string>();

  const filter = {
    broker: branchId,
    'valid-on-min': dayOf(window.startAtMin, zone),
    'valid-on-max': dayOf(window.startAtMax, zone),
    status: 'approved',
  };
  const orders = useQueryAll('material-purchase-order', {
    filter,
    include: 'material-supplier,material-site,material-type,unit-of-measure,customer,releases',
  });
  // Reading the orders loads them, so this waits until the user has picked one.
  const order = orderId && orders.value?.find(({ id }) => id === orderId);

  return (
    <CardBody>
      <RecordPicker
        label="New release of"
        isLabelHidden
        blankLabel="New release of an order"
        model="material-purchase-order"
        value={null}
        from={orders}
        loadsWhenOpened
        only={(each) => !customerId || !each.customerId || each.customerId === customerId}
        labelOf={orderName}
        descriptionOf={(each) => each.materialSite?.name ?? each.materialSupplier?.name}
        whenNone="No approved purchase orders for these days"
        onChange={setOrderId}
      />
      {order && (
        <ReleaseDialog
          order={order}
          startsApproved
          afterSaveRelease={afterSaveRelease}
          onClose={() => setOrderId(undefined)}
        />
      )}
    </CardBody>
  );
});
