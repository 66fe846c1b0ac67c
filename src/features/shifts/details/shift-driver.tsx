import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { SessionUser } from '@session/user/session-user';
import { PhoneLink } from '@ui/rights/phone-link';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { Shift, ShiftProps } from '../frame/shift';

/** Finds the driver's membership of this shift's trucker. A driver may work for several truckers. */
function heldTruckerMembership(store: Store, shift: Shift) {
  return store
    .peekAll('trucker-membership')
    .find(
      ({ userId, organizationId }) =>
        userId === shift.sellerOperationsContactId && organizationId === shift.truckerId,
    );
}

/** Shows a working shift's driver, with the employee number and the phone number. */
export const ShiftDriver = observer(function ShiftDriver({ shift }: ShiftProps) {
  const store = useService(Store);
  const viewer = useService(SessionUser);
  const { driver } = shift;

  const { value: membership } = useComputedTask(
    [shift.sellerOperationsContactId, shift.truckerId],
    function* ([user, organization]) {
      if (user && organization && !heldTruckerMembership(store, shift))
        yield* store.query('trucker-membership', { filter: { organization, user } });

      return heldTruckerMembership(store, shift);
    },
  ).current;

  if (!driver) return <span className="text-ink-subtle">Unassigned</span>;

  return (
    <>
      <span className="wrap-anywhere">{driver.name}</span>
      <div className="text-[0.8125rem] text-ink-muted">
        <Facts
          of={[
            membership?.externalEmployeeId && `Employee ${membership.externalEmployeeId}`,
            viewer.contactsOf(driver, shift.truckerId).mobileNumber && (
              <PhoneLink key="phone" person={driver} truckerId={shift.truckerId} />
            ),
          ]}
        />
      </div>
    </>
  );
});
