import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';

/** Returns "410: Trucking", or only the code if it has no description. */
export function costCodeLabel(code: Maybe<string>, description: Maybe<string>): string {
  return joinPresent([code, description], ': ');
}
