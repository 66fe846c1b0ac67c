import { boolean, dateTime, day, list, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';
import { isNightJob } from '../plan-start';

export interface InspectableTicket {
  readonly material_transaction_id: number | string;
  readonly transaction_at: string;
  readonly status: string;
  readonly is_voided: boolean;
  readonly trucker_company_name: string | null;
  readonly trailer_number: string | null;
  readonly tractor_number: string | null;
  readonly origin_type: string | null;
  readonly origin_name: string | null;
  readonly material_type_display_name: string | null;
  readonly tons: number | string | null;
}

const heading = {
  createdAt: dateTime,
  developerId: string,
  customerCompanyName: string,
  plannerName: string,
  startOn: day,
  startTime: string,
  jobName: string,
  jobNumber: string,
  jobSiteName: string,
  jobSiteTimeZoneId: string<Zone>(),
  isEticketingRawEnabled: boolean,
  isEticketingCycleTimeEnabled: boolean,
  isMaterialTransactionInspectionEnabled: boolean,
  developerReferences: list<Readonly<Record<string, unknown>>>(),
};

/** A plan with the data that an inspector of its tickets needs. It has the same id as the plan. */
export class JobProductionPlanInspectableSummary extends record('job-production-plan-inspectable-summary', {
  ...heading,
  materialTransactions: list<InspectableTicket>(),
  currentUserCanInspect: boolean,
  currentUserCanShowPlan: boolean,
}) {
  get isNightJob(): boolean {
    return isNightJob(this);
  }
}

export class JobProductionPlanInspectableSummaryLite extends record(
  'job-production-plan-inspectable-summary-lite',
  heading,
  {
    resource: 'job-production-plan-inspectable-summary',
  },
) {
  get isNightJob(): boolean {
    return isNightJob(this);
  }
}
