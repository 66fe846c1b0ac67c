import { belongsTo, boolean, json, list } from '@core/store/fields';
import { record } from '@data/records/record';

/** Save one to get suggestions for the safety risks of a plan. */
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
