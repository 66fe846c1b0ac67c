import type { Maybe } from '@lib/values/presence';

/** With "admin", the office approves time cards after the work. With "field", the foreman approves them at the job site. */
export const TIME_CARD_APPROVAL_PROCESSES = ['admin', 'field'] as const;

const DEFAULT_APPROVAL_PROCESS = 'admin';

interface Decider {
  defaultTimeCardApprovalProcess: Maybe<string>;
}

/** The plan, the job site and the customer of a shift. */
export interface ApprovedWork {
  jobProductionPlan?: Maybe<Decider & { isExpectingDriverFieldApprovalTimeCard: Maybe<boolean> }>;
  jobSite?: Maybe<Decider>;
  customer?: Maybe<Decider>;
}

/** Returns the plan's process, or else that of its job site, or else that of its customer. */
export function approvalProcessOf({ jobProductionPlan, jobSite, customer }: ApprovedWork): string {
  return (
    jobProductionPlan?.defaultTimeCardApprovalProcess ||
    jobSite?.defaultTimeCardApprovalProcess ||
    customer?.defaultTimeCardApprovalProcess ||
    DEFAULT_APPROVAL_PROCESS
  );
}

/** Whether the foreman enters the hours at the job site. In some plans, the driver brings a time card instead. */
export function isApprovedByForeman(work: ApprovedWork): boolean {
  return (
    approvalProcessOf(work) === 'field' && !work.jobProductionPlan?.isExpectingDriverFieldApprovalTimeCard
  );
}
