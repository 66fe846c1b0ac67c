import { useQueryAll } from '@data/loading/use-query-all';
import { ReleaseItem } from '@features/materials/purchase-orders/releases/release-item';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

const INCLUDES =
  'purchase-order,purchase-order.material-type,purchase-order.material-site,purchase-order.customer,redemption';

/** The releases that are tied to a planned shift. */
export const ShiftReleasesCard = observer(function ShiftReleasesCard({ shiftId }: { shiftId: string }) {
  const releases = useQueryAll('material-purchase-order-release', {
    filter: { 'job-schedule-shift': shiftId },
    include: INCLUDES,
  });

  return (
    <Card title="Releases" shouldAnimate={false}>
      <LoadedList from={releases} empty={{ title: 'No releases', isCompact: true }}>
        {(release) => <ReleaseItem release={release} showsMaterial />}
      </LoadedList>
    </Card>
  );
});
