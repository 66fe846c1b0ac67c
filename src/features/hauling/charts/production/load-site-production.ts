import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import type { Day } from '@lib/dates/day';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { withoutAbandoned } from '@records/incidents/without-abandoned';
import { keyForTransaction, type SiteProduction, type SiteTicket } from './site-series';

/** Loads a site's day in the form that its production chart takes. */
export function* loadSiteProduction(site: RecordOf<'material-site'>, day: Day): Flow<SiteProduction> {
  const { allTransactions, span, productionRateData } =
    yield* site.fetchAllTransactionsOnDateTask.perform(day);

  const plans = uniq(compact(allTransactions.map((ticket) => ticket.jobProductionPlan)));
  const incidents = withoutAbandoned(
    (yield* all(plans.map((plan) => plan.load('productionIncidents')))).flat(),
  );
  yield* all(incidents.map((incident) => incident.load('rootCauses')));

  return {
    span,
    allTransactions: withSeriesTons(allTransactions),
    productionRateData: productionRateData.map(({ time, rate }) => ({ x: time, rate })),
    productionIncidents: incidents,
  };
}

/** A record's own `cumTons` runs over the whole site; each line of the chart needs its own count. */
function withSeriesTons(tickets: readonly RecordOf<'material-transaction'>[]): SiteTicket[] {
  const tonsBySeries = new Map<string, number>();

  return tickets.flatMap(({ transactionAt, tons, jobProductionPlan, materialType, source }) => {
    if (!transactionAt) return [];

    const rawData = source?.isA('raw-material-transaction') ? source.rawData : undefined;
    const ticket = { transactionAt, jobProductionPlan, materialType, rawData, cumTons: 0 };
    const key = keyForTransaction(ticket);

    ticket.cumTons = (tonsBySeries.get(key) ?? 0) + tons;
    tonsBySeries.set(key, ticket.cumTons);
    return ticket;
  });
}
