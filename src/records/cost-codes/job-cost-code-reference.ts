import { belongsTo, json, string } from '@core/store/fields';
import { record } from '@data/records/record';

export interface ReferencedCostCode {
  cost_code: string;
  formatted_cost_code: string | null;
  description: string;
  formatted_description: string | null;
  bid_description: string;
}

/** Saving one asks for the cost codes that an outside job-costing system holds for a job number. */
export class JobCostCodeReference extends record(
  'job-cost-code-reference',
  {
    jobNumber: string,
    costCodesAttributes: json<{ cost_codes_details?: readonly ReferencedCostCode[] }>({ readOnly: true }),
    costCodes: json({ readOnly: true }),
    jobProductionPlan: belongsTo('job-production-plan'),
  },
  { isInquiry: true },
) {
  get sourceDescription(): string {
    return 'Heavy Job';
  }
}
