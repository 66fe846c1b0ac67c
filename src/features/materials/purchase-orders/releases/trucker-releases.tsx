import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import type { MaterialPurchaseOrderRelease } from '@records/purchase-orders/material-purchase-order-release';
import { Btn } from '@ui/buttons/btn';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { ReactNode } from 'react';
import { LISTED_RELEASE_INCLUDES } from './listed-releases';
import { ReleaseItem } from './release-item';

interface Props {
  truckerId: Maybe<string>;
  /** Always open, without a button. */
  showExpanded?: boolean;
  isExpanded?: boolean;
  setIsExpanded?: (isExpanded: boolean) => void;
  /** Draws a row, for a host that lets releases be dragged onto shifts. */
  children?: (release: MaterialPurchaseOrderRelease) => ReactNode;
}

/** A trucker's approved releases that no shift has yet. Nothing loads until the list is opened. */
export const TruckerReleases = observer(function TruckerReleases(props: Props) {
  const [isOwnExpanded, setOwnExpanded] = useState(false);
  const isExpanded = Boolean(props.showExpanded) || Boolean(props.isExpanded) || isOwnExpanded;

  return (
    <div className="grid grid-cols-1 gap-2">
      {!props.showExpanded && (
        <Btn
          size="sm"
          variant="ghost"
          icon="purchase-order"
          className="justify-self-start"
          aria-expanded={isExpanded}
          onClick={() => (props.setIsExpanded ?? setOwnExpanded)(!isExpanded)}
        >
          Releases
        </Btn>
      )}
      {isExpanded && <FreeReleases {...props} />}
    </div>
  );
});

const FreeReleases = observer(function FreeReleases({ truckerId, children }: Props) {
  const queryAll = useService(QueryAll);

  const loaded = useComputedTask(truckerId, function* (trucker) {
    if (!trucker) return [];

    return yield* queryAll.perform('material-purchase-order-release', {
      filter: { trucker, status: 'approved' },
      include: LISTED_RELEASE_INCLUDES,
    });
  });

  const releases = useService(Store)
    .peekAll('material-purchase-order-release')
    .filter(
      (release) =>
        truckerId &&
        release.truckerId === truckerId &&
        !release.isAssignedToShift &&
        release.status === 'approved',
    );

  return (
    <LoadedList
      aria-label="Free releases"
      from={loaded}
      items={loaded.value && releases}
      empty={{ title: 'No free releases', isCompact: true }}
    >
      {children ?? ((release) => <ReleaseItem release={release} showsMaterial />)}
    </LoadedList>
  );
});
