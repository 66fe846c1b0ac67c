import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { countOf } from '@lib/text/pluralize';
import { Clock } from '@platform/clock/clock';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { Membership } from '@records/memberships/membership';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { membershipChanged } from '../membership-changed';
import { MembershipRoute } from './membership.route';

/** They stay with a driver who leaves, so nobody else would come. */
const ShiftsAhead = observer(function ShiftsAhead({ membership }: { membership: Membership }) {
  const queryAll = useService(QueryAll);
  const clock = useService(Clock);
  const formatWhen = useFormatWhen();
  const { userId, organizationId } = membership;

  const shifts = useComputedTask([userId, organizationId], ([driver, trucker]) =>
    queryAll.perform('tender-job-schedule-shift', {
      filter: {
        'seller-operations-contact': driver,
        trucker,
        cancelled: 'false',
        'related-tender-status': 'accepted',
        'shift-starts-after': clock.now().toISOString(),
      },
      sort: 'start-at',
    }),
  );
  const [next] = shifts.value ?? [];
  if (!next) return null;

  return (
    <AlertBox role="alert" title={`${countOf(shifts.value?.length ?? 0, 'shift')} ahead`}>
      {membership.user?.name} stays the driver, next on {formatWhen(next.startAt, { timeZone: zoneOf(next) })}
      . Choose another one first.
    </AlertBox>
  );
});

export const DeleteMembershipView = observer(function DeleteMembershipView() {
  return (
    <DeletePage
      from={useRoute(MembershipRoute).modelTask}
      kind="Membership"
      nameOf={({ user }) => `the membership of ${user?.name ?? 'this user'}`}
      warningFor={(membership) =>
        membership.modelName === 'trucker-membership' && <ShiftsAhead membership={membership} />
      }
      afterDelete={membershipChanged}
      cancelTo="~memberships.show"
      doneTo="~memberships"
    />
  );
});
