import { capitalize, humanize } from '../text/casing';
import { lookUp } from '../values/objects';
import type { Maybe } from '../values/presence';

/** The action that leads to each status. */
export const STATUS_CHANGES: Record<string, { verb: string; gerund?: string }> = {
  accepted: { verb: 'accept', gerund: 'accepting' },
  offered: { verb: 'offer' },
  cancelled: { verb: 'cancel', gerund: 'cancelling' },
  rejected: { verb: 'reject', gerund: 'rejecting' },
  returned: { verb: 'cannot work', gerund: 'returning' },
  submitted: { verb: 'submit', gerund: 'submitting' },
  unsubmitted: { verb: 'unsubmit', gerund: 'un-submitting' },
  approved: { verb: 'approve', gerund: 'approving' },
  unapproved: { verb: 'unapprove', gerund: 'un-approving' },
  complete: { verb: 'complete', gerund: 'completing' },
  abandoned: { verb: 'abandon', gerund: 'abandoning' },
  scrapped: { verb: 'scrap', gerund: 'scrapping' },
  failed: { verb: 'failed', gerund: 'marking as failed' },
  processes: { verb: 'Mark As Processed', gerund: 'marking as processed' },
  skipping: { verb: 'Mark Skip Import', gerund: 'marking as skipping' },
  processing: { verb: 'Mark Import Success', gerund: 'marking as processing' },
  uncomplete: { verb: 'uncomplete', gerund: 'un-completing' },
  invalidated: { verb: 'invalidate', gerund: 'invalidating' },
  uncancel: { verb: 'uncancel', gerund: 'un-cancelling' },
  unabandoned: { verb: 'unabandon', gerund: 'un-abandoning' },
  closed: { verb: 'close', gerund: 'closing' },
  denied: { verb: 'deny', gerund: 'denying' },
};

/** Verbs for buttons. They are missing in the list above, or differ from it. */
const OWN_VERBS: Record<string, string> = { returned: 'return', unscrapped: 'unscrap' };

/** Statuses that bring the work closer to its end. Their buttons are highlighted. */
const FORWARD: readonly string[] = ['submitted', 'offered', 'accepted', 'approved', 'complete'];

/** Returns the label of a button that sets a status. For example, "approved" becomes "Approve". */
export function statusAction(status: string, record?: { modelName: string }): string {
  return capitalize(lookUp(OWN_VERBS, status) ?? statusVerb(status, record)) || humanize(status);
}

export function isStepForward(status: string): boolean {
  return FORWARD.includes(status);
}

/** The server's own word for the change, in lower case. @internal */
export function statusVerb(status: Maybe<string>, record?: Maybe<{ modelName: string }>): string | undefined {
  if (status === 'failed' && record?.modelName === 'organization-invoices-batch-invoice')
    return 'Mark Import Error';
  return lookUp(STATUS_CHANGES, status)?.verb;
}
