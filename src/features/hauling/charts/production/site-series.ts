import type { ColorName } from '@lib/colors/palette';
import { MATERIAL_TYPE_CATEGORIES } from '@lib/constants/materials';
import { formatJobName } from '@lib/labels/job-labels';
import { groupToMap } from '@lib/lists/group-by';
import { maxAtLeastZero, sumBy } from '@lib/numbers/statistics';
import { compact, isPresent, type Maybe } from '@lib/values/presence';
import type { TimePoint } from '@ui/charts/chart';
import type { ChartIncident } from '../chart-incident';

export interface SiteTicket {
  transactionAt: Date;
  /** The tons of the series up to and including this ticket. */
  cumTons: number;
  jobProductionPlan?: Maybe<{ id: string; jobName?: Maybe<string>; jobNumber?: Maybe<string> }>;
  materialType?: Maybe<{ category?: Maybe<string> }>;
  /** The ticket as the scale sent it. */
  rawData?: Maybe<{ ticket_job_number?: Maybe<string>; buyer_name?: Maybe<string> }>;
}

export interface SiteIncident extends ChartIncident {
  formattedRootCauseDescription?: Maybe<string>;
  formattedKind?: (prefix: string) => Maybe<string>;
}

export interface SiteProduction {
  /** The day's tickets, in time order. */
  allTransactions: readonly SiteTicket[];
  span: { startAt: Date; endAt: Date };
  productionRateData: readonly { x: Date; rate: number }[];
  /** The incidents of the tickets' plans. */
  productionIncidents?: readonly SiteIncident[];
}

/** The tickets of one material category and one plan; without a plan, of one job number. */
export interface SiteSeries {
  key: string;
  label: string;
  color: ColorName;
  jobProductionPlanId: string | undefined;
  points: TimePoint[];
  tons: number;
}

// Yellow is for the production rate, and red for the incidents.
const CATEGORY_COLORS: ColorName[] = ['blue', 'orange', 'purple', 'teal', 'indigo', 'pink', 'green'];

export function siteSeries(tickets: readonly SiteTicket[]): SiteSeries[] {
  const free = new Set<ColorName>([...CATEGORY_COLORS, 'grey']);

  /** Returns the category's usual colour. If another plan has it, this plan gets a different one, so that their lines can be told apart. */
  function colorOf(category: string): ColorName {
    const usual = CATEGORY_COLORS[MATERIAL_TYPE_CATEGORIES.indexOf(category)] ?? 'grey';
    const color = free.has(usual) ? usual : ([...free][0] ?? usual);
    free.delete(color);

    return color;
  }

  return [...groupToMap(tickets, keyForTransaction)].map(([key, group]) => {
    const { category, jobNumber, planId, buyerName } = seriesFieldsOf(group[0]);
    const plan = group[0].jobProductionPlan;

    return {
      key,
      // Plans can share their job number.
      label: compact([plan ? formatJobName(plan) : jobNumber, !plan && buyerName, category]).join(' · '),
      color: colorOf(category),
      jobProductionPlanId: planId,
      points: group.map(({ transactionAt, cumTons }) => ({ x: transactionAt, y: cumTons })),
      tons: maxAtLeastZero(group.map(({ cumTons }) => cumTons)),
    };
  });
}

/** Tons are on plan when their tickets were matched to one. */
export function productionTotals(series: readonly SiteSeries[]) {
  return {
    onPlan: sumBy(series, ({ jobProductionPlanId, tons }) => (jobProductionPlanId ? tons : 0)),
    offPlan: sumBy(series, ({ jobProductionPlanId, tons }) => (jobProductionPlanId ? 0 : tons)),
  };
}

export function siteIncidentLines(incident: SiteIncident): string[] {
  return compact([
    'Incident Details',
    incident.formattedRootCauseDescription,
    incident.formattedKind?.('Of Type: '),
    isPresent(incident.durationMinutes) && `Duration: ${incident.durationMinutes} Mins`,
  ]);
}

export function keyForTransaction(ticket: SiteTicket): string {
  const { category, jobNumber, planId } = seriesFieldsOf(ticket);
  return [category, jobNumber, planId].join('_');
}

function seriesFieldsOf(ticket: SiteTicket | undefined) {
  return {
    category: ticket?.materialType?.category ?? 'Unknown',
    jobNumber: ticket?.jobProductionPlan?.jobNumber || ticket?.rawData?.ticket_job_number,
    planId: ticket?.jobProductionPlan?.id,
    buyerName: ticket?.rawData?.buyer_name,
  };
}
