import type { Maybe } from '@lib/values/presence';
import { Property } from '@ui/text/property';
import { observer } from 'mobx-react-lite';

interface Props {
  trailer: Maybe<{ number: Maybe<string> }>;
  tractor: Maybe<{ number: Maybe<string> }>;
}

/** A rig's numbers. A straight truck is its own trailer, so its one number shows once. */
export const TrailerNumber = observer(function TrailerNumber({ trailer, tractor }: Props) {
  const hasSameNumberAsTractor = trailer?.number === tractor?.number;

  return (
    <span className="inline-flex flex-wrap gap-x-3">
      <Property icon="trailer" value={trailer?.number} />
      {tractor && !hasSameNumberAsTractor && <Property icon="tractor" value={tractor.number} />}
    </span>
  );
});
