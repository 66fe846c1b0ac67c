import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { type Day, endOfDay, startOfDay } from '@lib/dates/day';
import { formatNumber, formatPercentage } from '@lib/numbers/format-number';
import type { MaterialSite } from '@records/sites/material-site';
import { zoneOf } from '@records/zones/zone-of';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { RateSummaryChart } from './rate-summary-chart';

interface Props {
  site: MaterialSite;
  startDate: Day;
  endDate: Day;
}

/** Shows how fast a plant sells asphalt at each hour of the day. The server calculates the figures. */
export const RateSummary = observer(function RateSummary({ site, startDate, endDate }: Props) {
  const store = useService(Store);

  const load = useComputedTask([site.id, startDate, endDate], function* () {
    const summary = store.create('material-transaction-rate-summary', {
      materialSiteId: site.id,
      startAt: startOfDay(startDate, zoneOf(site)),
      endAt: endOfDay(endDate, zoneOf(site)),
      materialTypeHierarchies: 'Asphalt Mixture',
    });

    return yield* saveValues(summary, {});
  });

  return (
    <Loaded from={load}>
      {(summary) =>
        summary.sellingHoursCount === 0 ? (
          <EmptyState icon="chart-bar" title="No asphalt sold on these days" />
        ) : (
          <Card title="Asphalt Sold by Hour" shouldAnimate={false}>
            <CardCells>
              <CardCell label="Tons sold">{formatNumber(summary.totalTons, { precision: 0 })}</CardCell>
              <CardCell label="Selling days" hint={`of ${summary.totalDaysCount}`}>
                {summary.sellingDaysCount}
              </CardCell>
              <CardCell label="Selling hours">{formatPercentage(summary.sellingHoursPct)}</CardCell>
            </CardCells>
            <CardBody>
              <RateSummaryChart summary={summary} />
            </CardBody>
          </Card>
        )
      }
    </Loaded>
  );
});
