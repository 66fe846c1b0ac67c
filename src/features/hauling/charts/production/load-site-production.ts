import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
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
  // A supplier's staff may not be allowed to see a customer's incidents. They still see the tons.
  const incidents = (yield* all(
    plans.map((plan) => spawn(plan, () => orIfFailed(loadIncidents(plan), []))),
  )).flat();

  return {
    span,
    allTransactions: withSeriesTons(allTransactions),
    productionRateData: productionRateData.map(({ time, rate }) => ({ x: time, rate })),
    productionIncidents: incidents,
  };
}

function* loadIncidents(plan: RecordOf<'job-production-plan'>) {
  const incidents = withoutAbandoned(yield* plan.load('productionIncidents'));
  yield* all(incidents.map((incident) => incident.load('rootCauses')));

  return incidents;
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
