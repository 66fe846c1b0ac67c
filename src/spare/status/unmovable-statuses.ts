import { statusGroup } from '@records/plans/status/plan-statuses';

/** A plan with one of these statuses keeps its day. The planning board has a list of its own. */
export const unmovableStatuses = statusGroup('approved', 'complete');
