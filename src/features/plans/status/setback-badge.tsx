import { setbackOf } from '@records/plans/status/setback-of';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';

/** Says that a plan was called off or is on hold. For any other plan, this draws nothing. */
export const SetbackBadge = observer(function SetbackBadge({
  plan,
}: {
  plan: Parameters<typeof setbackOf>[0];
}) {
  const setback = setbackOf(plan);

  return setback && <Badge tone="red">{setback}</Badge>;
});
