import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import type { Day } from '@lib/dates/day';
import { zoneOf } from '@records/zones/zone-of';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { loadSiteProduction } from './load-site-production';
import { MaterialSiteProductionChart } from './material-site-production-chart';

interface Props {
  site: RecordOf<'material-site'>;
  day: Day;
  onSelectPlan?: (jobProductionPlanId: string | undefined) => void;
}

/** A site's production on a day, which follows the tickets as they come in. */
export const MaterialSiteDayChart = observer(function MaterialSiteDayChart({
  site,
  day,
  onSelectPlan,
}: Props) {
  const production = useComputedTask([site.id, day], () => loadSiteProduction(site, day));
  useRefreshWhileShown(production);
  const timeZoneId = zoneOf(site);

  return (
    <Loaded from={production}>
      {(loaded) => <MaterialSiteProductionChart {...loaded} {...{ timeZoneId, onSelectPlan }} />}
    </Loaded>
  );
});
