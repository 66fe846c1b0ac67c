import type { RecordOf } from '@core/store/record-types';
import { isBefore } from '@lib/dates/compare-dates';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { APPROVED_STATUSES } from './status/plan-statuses';

/** Returns "420 tons", or '' before the first load. */
export function deliveredQuantity(tons: Maybe<number>): string {
  return tons ? formatQuantityIn('ton', Math.round(tons)) : '';
}

/**
 * Returns what would leave its day with a plan that has begun: "420 tons and any hours so far". Returns '' before the start, and for a draft
 * without loads.
 */
export function workSoFar(
  plan: Pick<RecordOf<'job-production-plan'>, 'tons' | 'status' | 'startAt' | 'jobSiteStartAt'>,
  now: Date,
): string {
  const startAt = plan.startAt ?? plan.jobSiteStartAt;
  const hasBegun = !!plan.tons || (APPROVED_STATUSES.has(plan.status) && isBefore(startAt, now));
  return hasBegun ? joinPresent([deliveredQuantity(plan.tons), 'any hours so far'], ' and ') : '';
}

/** Returns "Elm Court: 420 tons have been delivered" for each plan that has loads. */
export function describeDeliveries(
  plans: readonly { readonly label: string; readonly tons: Maybe<number> }[],
): string[] {
  return plans.flatMap(({ label, tons }) =>
    tons ? `${label}: ${deliveredQuantity(tons)} have been delivered` : [],
  );
}

/** Shown before a user moves or cancels a plan that has begun, because its loads and hours would go with it. */
export const HOW_TO_END_EARLY =
  'To end the day early instead, duplicate the plan for the remaining tons, then cancel the original’s shifts that have not begun, and complete it.';
