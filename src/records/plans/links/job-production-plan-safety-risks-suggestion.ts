import { belongsTo, boolean, json, list } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saved to ask which risks a plan may carry. */
export class JobProductionPlanSafetyRisksSuggestion extends record(
  'job-production-plan-safety-risks-suggestion',
  {
    isAsync: boolean({ default: false }),
    response: json({ readOnly: true }),
    risks: list<string>({ readOnly: true }),
    jobProductionPlan: belongsTo('job-production-plan'),
  },
  { isInquiry: true },
) {}
