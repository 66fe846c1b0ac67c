import type { Owner } from '@core/services/owner';
import { formatDayOfJob } from '@lib/labels/job-labels';
import { FlashMessages } from '@platform/flash/flash-messages';

/**
 * Shows a warning until the user closes it. It names the plan and its day, because the user may have opened another plan by then.
 */
export function warnAboutPlan(
  plan: Pick<Owner, 'use'> & Parameters<typeof formatDayOfJob>[0],
  message: string,
): void {
  plan.use(FlashMessages).warning(message, { label: formatDayOfJob(plan), sticky: true });
}
