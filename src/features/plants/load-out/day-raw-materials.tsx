import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { RawMaterialRequirements } from '@features/materials/mix-designs/raw-material-requirements';
import type { Day } from '@lib/dates/day';
import { STANDING_STATUSES } from '@records/plans/status/plan-statuses';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

interface Props {
  materialSiteId: string;
  day: Day;
}

/** Lists the raw materials that a plant needs for a day's plans. */
export const DayRawMaterials = observer(function DayRawMaterials({ materialSiteId, day }: Props) {
  const plans = useQueryAll('job-production-plan', {
    filter: {
      'start-on': day,
      'material-site': materialSiteId,
      status: STANDING_STATUSES.text,
    },
    include: 'start-site,job-production-plan-segments,job-production-plan-material-types.unit-of-measure',
  });

  useRefreshWhileShown(plans);

  return (
    <Loaded from={plans.current}>
      {(loaded) => <RawMaterialRequirements materialSiteId={materialSiteId} plans={loaded} date={day} />}
    </Loaded>
  );
});
