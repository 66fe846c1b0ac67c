import type { Maybe } from '@lib/values/presence';

/** "admin": the office approves time cards after the work. "field": the foreman does it on the site. */
export const TIME_CARD_APPROVAL_PROCESSES = ['admin', 'field'] as const;

const DEFAULT_APPROVAL_PROCESS = 'admin';

interface Decider {
  defaultTimeCardApprovalProcess: Maybe<string>;
}

/** A shift's plan, job site and customer. */
export interface ApprovedWork {
  jobProductionPlan?: Maybe<Decider & { isExpectingDriverFieldApprovalTimeCard: Maybe<boolean> }>;
  jobSite?: Maybe<Decider>;
  customer?: Maybe<Decider>;
}

/** The plan decides. If it names no process, its job site does, and then its customer. */
export function approvalProcessOf({ jobProductionPlan, jobSite, customer }: ApprovedWork): string {
  return (
    jobProductionPlan?.defaultTimeCardApprovalProcess ||
    jobSite?.defaultTimeCardApprovalProcess ||
    customer?.defaultTimeCardApprovalProcess ||
    DEFAULT_APPROVAL_PROCESS
  );
}

/** Whether the foreman enters the hours in the field. Some plans have the driver bring the card there instead. */
export function isApprovedByForeman(work: ApprovedWork): boolean {
  return (
    approvalProcessOf(work) === 'field' && !work.jobProductionPlan?.isExpectingDriverFieldApprovalTimeCard
  );
}
