import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { rereadOthers } from '@data/loading/reread-others';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { sectionKey } from '@ui/cards/open-sections';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { amountOf, releaseName } from '../order-labels';
import { LISTED_RELEASE_INCLUDES } from './listed-releases';

const TITLE = 'Releases without a shift';

interface Props {
  truckerId: Maybe<string>;
}

interface ListProps extends Props {
  isExpanded?: boolean;
  /** Called when the user opens or closes the list. */
  setIsExpanded?: (isExpanded: boolean) => void;
}

/** Lists a trucker's approved releases that belong to no shift yet. They load when the list is opened. */
export const TruckerReleases = observer(function TruckerReleases({
  truckerId,
  isExpanded,
  setIsExpanded,
}: ListProps) {
  return (
    <Card
      openSections={isExpanded ? sectionKey(TITLE) : null}
      onSetOpenSections={(openSections) => setIsExpanded?.(openSections !== '')}
    >
      <CardSection title={TITLE}>
        <FreeReleases truckerId={truckerId} />
      </CardSection>
    </Card>
  );
});

const FreeReleases = observer(function FreeReleases({ truckerId }: Props) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);

  const releases = () =>
    store
      .peekAll('material-purchase-order-release')
      .filter(
        (release) =>
          truckerId &&
          release.truckerId === truckerId &&
          !release.isAssignedToShift &&
          release.status === 'approved',
      );

  const loaded = useComputedTask(truckerId, function* (trucker) {
    if (!trucker) return [];

    const returned = yield* queryAll.perform('material-purchase-order-release', {
      filter: { trucker, status: 'approved' },
      include: LISTED_RELEASE_INCLUDES,
    });
    // A release may have come along with its order, and have been redeemed since.
    yield* rereadOthers({ shown: releases(), returned }, (ids) =>
      queryAll.byIds('material-purchase-order-release', ids),
    );
    return returned;
  });
  // With the token of a release that was used since, the next driver would be sent away at the scale.
  useRefreshWhileShown(loaded, { every: 5 * 60_000 });

  return (
    <LoadedList
      aria-label="Free releases"
      from={loaded}
      items={releases()}
      empty={{ title: 'No free releases', isCompact: true }}
    >
      {(release) => {
        const { purchaseOrder: order, quantity } = release;

        return (
          <ListItem
            title={releaseName(release)}
            subtitle={
              <Facts
                of={[
                  order?.materialType?.displayName,
                  amountOf(quantity, order),
                  order?.materialSupplier?.name,
                ]}
              />
            }
          />
        );
      }}
    </LoadedList>
  );
});
