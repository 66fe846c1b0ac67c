import { useRoute } from '@core/router/use-route';
import { useApp } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { countOf } from '@lib/text/pluralize';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { Membership } from '@records/memberships/membership';
import { loadShiftsAhead } from '@records/shifts/shifts-ahead';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { loadDuties } from '../duties';
import { membershipChanged } from '../membership-changed';
import { MembershipRoute } from './membership.route';

const ShiftsAhead = observer(function ShiftsAhead({ membership }: { membership: Membership }) {
  const app = useApp();
  const formatWhen = useFormatWhen();
  const { userId, organizationId } = membership;

  const shifts = useComputedTask([userId, organizationId], ([driver, trucker]) =>
    loadShiftsAhead(app, { 'seller-operations-contact': driver, trucker }),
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

const Duties = observer(function Duties({ membership }: { membership: Membership }) {
  const duties = useComputedTask(membership, loadDuties);
  if (!duties.value?.length) return null;

  return (
    <AlertBox role="alert" title="See to this first">
      {membership.user?.name} stays {new Intl.ListFormat('en').format(duties.value)}.
    </AlertBox>
  );
});

export const DeleteMembershipView = observer(function DeleteMembershipView() {
  return (
    <DeletePage
      from={useRoute(MembershipRoute).modelTask}
      kind="Membership"
      nameOf={({ user }) => `the membership of ${user?.name ?? 'this user'}`}
      warningFor={(membership) => (
        <>
          {membership.modelName === 'trucker-membership' && <ShiftsAhead membership={membership} />}
          <Duties membership={membership} />
          {membership.externalEmployeeId && membership.modelName !== 'broker-membership' && (
            <AlertBox title={`Employee ID ${membership.externalEmployeeId} goes with it`}>
              Reports of past days then lack it. First export what payroll still needs.
            </AlertBox>
          )}
        </>
      )}
      afterDelete={membershipChanged}
      cancelTo="~memberships.show"
      doneTo="~memberships"
    />
  );
});
