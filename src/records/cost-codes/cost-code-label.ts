import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';

/** "410: Trucking", or the code alone. */
export function costCodeLabel(code: Maybe<string>, description: Maybe<string>): string {
  return joinPresent([code, description], ': ');
}
