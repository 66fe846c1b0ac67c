import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import type { Day } from '@lib/dates/day';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { loadSiteProduction } from './load-site-production';
import { MaterialSiteProductionChart } from './material-site-production-chart';

interface Props {
  site: RecordOf<'material-site'>;
  day: Day;
  onSelectPlan?: (jobProductionPlanId: string | undefined) => void;
}

/** Loads a site's production on a day and draws it. */
export const MaterialSiteDayChart = observer(function MaterialSiteDayChart({
  site,
  day,
  onSelectPlan,
}: Props) {
  const production = useComputedTask([site.id, day], () => loadSiteProduction(site, day));
  const timeZoneId = site.addressTimeZoneId ?? DEFAULT_TIME_ZONE_ID;

  return (
    <Loaded from={production}>
      {(loaded) => <MaterialSiteProductionChart {...loaded} {...{ timeZoneId, onSelectPlan }} />}
    </Loaded>
  );
});
