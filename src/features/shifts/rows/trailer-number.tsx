import type { Maybe } from '@lib/values/presence';
import { Property } from '@ui/text/property';

/** A rig's numbers. A straight truck is its own trailer, so its one number shows once. */
export function TrailerNumber({ trailer, tractor }: { trailer: Maybe<string>; tractor: Maybe<string> }) {
  const hasSameNumberAsTractor = trailer === tractor;

  return (
    <span className="inline-flex min-w-0 flex-wrap gap-x-3 text-ink-muted empty:hidden">
      {trailer && <Property icon="trailer" value={trailer} />}
      {tractor && !hasSameNumberAsTractor && <Property icon="tractor" value={tractor} />}
    </span>
  );
}
