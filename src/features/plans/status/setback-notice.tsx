import type { PlanProps } from '@features/plans/frame/plan';
import { colorForStatus } from '@lib/colors/status-colors';
import { sortByDate } from '@lib/dates/compare-dates';
import { joinPresent } from '@lib/text/join';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { AlertBox } from '@ui/alerts/alert-box';
import { observer } from 'mobx-react-lite';

/** Says who has rejected or called off the plan, and why. In the feed, later messages would hide this. */
export const SetbackNotice = observer(function SetbackNotice({ plan }: PlanProps) {
  if (plan.status !== 'rejected' && !isCalledOff(plan)) return null;

  const change = sortByDate(plan.jobProductionPlanStatusChanges, 'changedAt').findLast(
    ({ status }) => status === plan.status,
  );

  return (
    <AlertBox
      tone={colorForStatus(plan.status)}
      icon="flag"
      title={joinPresent([`This plan was ${plan.status ?? ''}`, change?.changedBy?.name], ' by ')}
    >
      {joinPresent([change?.jobProductionPlanCancellationReasonType?.name, change?.comment], ': ')}
    </AlertBox>
  );
});
