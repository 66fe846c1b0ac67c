import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { CardBody } from '@ui/cards/card';
import { observer } from 'mobx-react-lite';
import type { MonitoredPlan } from '../records/monitored-plan';
import { usePlanTime } from './use-plan-time';

export const BroadcastMessages = observer(function BroadcastMessages({ plan }: { plan: MonitoredPlan }) {
  const time = usePlanTime(plan);
  const recipients = plan.meta.default_job_production_plan_broadcast_message_recipients ?? [];
  const nameOf = (id: string) => recipients.find(({ user_id }) => String(user_id) === id)?.user_name;

  return (
    <CardBody className="grid grid-cols-1 justify-items-start gap-3 wrap-anywhere">
      {plan.listedBroadcasts.map((broadcast) => {
        const names = joinPresent(uniq(broadcast.userIds?.map(String)).map(nameOf), ', ');

        return (
          <div key={broadcast.id}>
            <p>{broadcast.message}</p>
            <p className="text-xs text-ink-muted">
              {joinPresent(
                [broadcast.createdBy?.name, time(broadcast.createdAt), names && `to ${names}`],
                ' · ',
              )}
            </p>
          </div>
        );
      })}
      <BtnLinkTo
        size="sm"
        icon="bullhorn"
        to="browse.branches.show.customers.show.job-production-plans.show.broadcast-messages"
        params={plan.routeParams}
      >
        Send a Message
      </BtnLinkTo>
    </CardBody>
  );
});
