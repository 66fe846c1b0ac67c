import type { Maybe } from '@lib/values/presence';
import { Property } from '@ui/text/property';

/** Shows the numbers of a trailer and its tractor. A straight truck is its own trailer, so its number shows once. */
export function TrailerNumber({ trailer, tractor }: { trailer: Maybe<string>; tractor: Maybe<string> }) {
  const hasSameNumberAsTractor = trailer === tractor;

  return (
    <span className="inline-flex min-w-0 flex-wrap gap-x-3 text-ink-muted empty:hidden">
      {trailer && <Property icon="trailer" value={trailer} />}
      {tractor && !hasSameNumberAsTractor && <Property icon="tractor" value={tractor} />}
    </span>
  );
}
