import { formatDay } from '@lib/dates/format-in-zone';
import type { Maybe } from '@lib/values/presence';

/** Returns both days, such as "Mar 3, 2030 – Mar 24, 2030". If there is no end, it leaves that open. */
export function formatDays(startOn: Maybe<string>, endOn: Maybe<string>): string {
  if (startOn && endOn) return `${formatDay(startOn)} – ${formatDay(endOn)}`;
  if (startOn) return `From ${formatDay(startOn)}`;

  return endOn ? `Until ${formatDay(endOn)}` : '';
}
