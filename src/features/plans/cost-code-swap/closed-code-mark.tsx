import type { RecordOf } from '@core/store/record-types';
import type { Plan } from '@features/plans/frame/plan';
import { whyUnable } from '@lib/hauling/who-can-work';
import type { Maybe } from '@lib/values/presence';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';

interface Props {
  plan: Plan;
  costCode: Maybe<RecordOf<'cost-code'>>;
}

/** Marks a cost code that is no longer used. A copy of an earlier plan may have one, and its work would be charged to it. */
export const ClosedCodeMark = observer(function ClosedCodeMark({ plan, costCode }: Props) {
  const reason = costCode && OPEN_STATUSES.has(plan.status) && whyUnable(costCode);

  return reason ? <Badge tone="red">{reason}</Badge> : null;
});
