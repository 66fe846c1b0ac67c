import { lookUp } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';

const ACTION_MODEL_NAMES = {
  accepted: 'material-transaction-acceptance',
  rejected: 'material-transaction-rejection',
  submitted: 'material-transaction-submission',
  invalidated: 'material-transaction-invalidation',
  denied: 'material-transaction-denial',
} as const;

/** The statuses that a ticket can get by saving an action. */
export type ReachableTicketStatus = keyof typeof ACTION_MODEL_NAMES;
export type TicketStatus = ReachableTicketStatus | 'editing' | 'unmatched';

type ActionModelName = (typeof ACTION_MODEL_NAMES)[ReachableTicketStatus];

export function getMaterialTransactionActionModelNameFromNewStatus(
  status: ReachableTicketStatus,
): ActionModelName;
export function getMaterialTransactionActionModelNameFromNewStatus(
  status: Maybe<string>,
): ActionModelName | undefined;
export function getMaterialTransactionActionModelNameFromNewStatus(status: Maybe<string>) {
  return lookUp(ACTION_MODEL_NAMES, status);
}
