import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { ReleaseItem } from '@features/materials/purchase-orders/releases/release-item';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

const INCLUDES =
  'purchase-order,purchase-order.material-type,purchase-order.material-site,purchase-order.customer,redemption';

/** The releases that are tied to a planned shift. */
export const ShiftReleasesCard = observer(function ShiftReleasesCard({ shiftId }: { shiftId: string }) {
  const queryAll = useService(QueryAll);
  const releases = useComputedTask(shiftId, (id) =>
    queryAll.perform('material-purchase-order-release', {
      filter: { 'job-schedule-shift': id },
      include: INCLUDES,
    }),
  );

  return (
    <Card title="Releases" shouldAnimate={false}>
      <LoadedList from={releases} empty={{ title: 'No releases', isCompact: true }}>
        {(release) => <ReleaseItem release={release} showsMaterial />}
      </LoadedList>
    </Card>
  );
});
