import { belongsTo, boolean, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Changes a plan's status when it is saved. There is a subtype for each change. */
export class JobProductionPlanAction extends record(
  'job-production-plan-action',
  {
    comment: string,
    suppressStatusChangeNotifications: boolean({ default: false }),
    jobProductionPlan: belongsTo('job-production-plan'),
  },
  { abstract: true },
) {}

const ACTION = { extends: JobProductionPlanAction };

const reason = {
  jobProductionPlanCancellationReasonType: belongsTo('job-production-plan-cancellation-reason-type'),
};

const mixDesignCheck = {
  skipValidateRequiredMixDesigns: boolean({ default: false, sent: 'whileOn' }),
};

export class JobProductionPlanSubmission extends record('job-production-plan-submission', {}, ACTION) {}
export class JobProductionPlanApproval extends record(
  'job-production-plan-approval',
  mixDesignCheck,
  ACTION,
) {}
export class JobProductionPlanUnapproval extends record('job-production-plan-unapproval', {}, ACTION) {}
export class JobProductionPlanRejection extends record('job-production-plan-rejection', {}, ACTION) {}
export class JobProductionPlanCompletion extends record('job-production-plan-completion', {}, ACTION) {}
export class JobProductionPlanUncompletion extends record('job-production-plan-uncompletion', {}, ACTION) {}
export class JobProductionPlanCancellation extends record(
  'job-production-plan-cancellation',
  reason,
  ACTION,
) {}
export class JobProductionPlanUncancellation extends record(
  'job-production-plan-uncancellation',
  {},
  ACTION,
) {}
export class JobProductionPlanAbandonment extends record('job-production-plan-abandonment', {}, ACTION) {}
export class JobProductionPlanUnabandonment extends record('job-production-plan-unabandonment', {}, ACTION) {}
export class JobProductionPlanScrappage extends record('job-production-plan-scrappage', reason, ACTION) {}
export class JobProductionPlanUnscrappage extends record(
  'job-production-plan-unscrappage',
  mixDesignCheck,
  ACTION,
) {}
