import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { sortByDate } from '@lib/dates/compare-dates';
import { type Day, endOfDay, startOfDay } from '@lib/dates/day';
import { zoneOf } from '@records/zones/zone-of';
import { MaterialTransactionProduction } from '../ticket-summaries/material-transaction-production';

type Ticket = RecordOf<'material-transaction'>;

/** The data of a site's production chart for one day. */
export interface SiteDay {
  allTransactions: Ticket[];
  rawMaterialTransactions: { materialTransactionId: string; source: Ticket['source'] }[];
  materialTypes: { materialTransactionId: string; materialType: Ticket['materialType'] }[];
  span: { startAt: Date; endAt: Date };
  productionRateData: readonly { time: Date; rate: number }[];
}

export function* loadSiteDay(site: RecordOf<'material-site'>, date: Day): Flow<SiteDay> {
  const zone = zoneOf(site);
  const span = { startAt: startOfDay(date, zone), endAt: endOfDay(date, zone) };

  const loaded = yield* site.use(QueryAll).perform('material-transaction', {
    filter: {
      'material-site': site.id,
      'transaction-at-min': span.startAt.toISOString(),
      'transaction-at-max': span.endAt.toISOString(),
    },
    include: 'source,material-type,job-production-plan,material-unit-of-measure-quantities.unit-of-measure',
  });
  const tickets = sortByDate(loaded, 'transactionAt').filter((ticket) => ticket.isCounted);

  const production = new MaterialTransactionProduction(site.app, {
    materialTransactions: tickets,
    timeZoneId: zoneOf(site),
  });
  yield* production.calculateCumulativeTonsTask.perform();

  return {
    allTransactions: tickets,
    rawMaterialTransactions: tickets.map(({ id, source }) => ({ materialTransactionId: id, source })),
    materialTypes: tickets.map(({ id, materialType }) => ({ materialTransactionId: id, materialType })),
    span,
    productionRateData: (yield* production.hourlyProductionRate.wait()) ?? [],
  };
}
