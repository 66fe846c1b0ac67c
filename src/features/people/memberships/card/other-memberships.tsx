import { useNavigate } from '@core/router/use-route';
import { useApp } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all, sleep } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { toTheEnd } from '@data/persistence/to-the-end';
import { tryDelete } from '@data/persistence/try-save';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import type { Membership } from '@records/memberships/membership';
import { loadShiftsAhead } from '@records/shifts/shifts-ahead';
import type { User } from '@records/users/user';
import { Btn } from '@ui/buttons/btn';
import { BtnWell } from '@ui/buttons/btn-well';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';
import { loadDuties } from '../duties';
import { membershipChanged } from '../membership-changed';
import { MembershipRow } from '../membership-row';
import { loadUserMemberships } from '../user-memberships';

const PAUSE_BETWEEN_DELETIONS = 300;

/** Deletes the memberships in this order. Put the one on the screen last, because the screen needs it if another is refused. */
function* removeAll(memberships: readonly Membership[]): Flow<boolean> {
  for (const each of memberships) {
    yield* sleep(PAUSE_BETWEEN_DELETIONS);

    if (!(yield* tryDelete(each))) return false;

    membershipChanged(each);
  }
  return true;
}

/** Lists the person's other memberships. If the person has left, all of them can be removed at once. */
export const OtherMemberships = observer(function OtherMemberships({
  membership,
  user,
}: {
  membership: Membership;
  user: User;
}) {
  const app = useApp();
  const navigate = useNavigate();

  const memberships = useComputedTask(user.id, (userId) => loadUserMemberships(app, userId));
  const others = (memberships.value ?? []).filter(
    ({ id, isDestroyed }) => id !== membership.id && !isDestroyed,
  );

  const destroyAllTask = useTask({ policy: 'drop' }, function* () {
    const name = user.name ?? 'this person';
    const [shifts, found] = yield* all([
      spawn(app, () => orIfFailed(loadShiftsAhead(app, { 'seller-operations-contact': user.id }), [])),
      all([...others, membership].map((each) => spawn(app, () => orIfFailed(loadDuties(each), [])))),
    ]);
    const duties = uniq(found.flat());
    const isConfirmed = yield* app.use(Confirm).ask({
      title: `Remove ${name} from every organization?`,
      message: joinPresent(
        [
          `This deletes ${countOf(others.length + 1, 'membership')}, and cannot be undone.`,
          shifts.length > 0 && `${countOf(shifts.length, 'shift')} ahead would keep ${name} as the driver.`,
          duties.length > 0 && `${name} stays ${new Intl.ListFormat('en').format(duties)}.`,
        ],
        ' ',
      ),
      confirmLabel: 'Remove',
      isDestructive: true,
    });
    if (!isConfirmed) return;

    // Goes on if the user leaves the screen. Otherwise the person could keep half of the memberships.
    if (yield* toTheEnd(app, () => removeAll([...others, membership])))
      navigate('~memberships', { replace: true });
  });

  return (
    <Card title="Other Memberships">
      <LoadedList
        aria-label="Other memberships"
        from={memberships}
        items={others}
        empty={{ icon: 'membership', title: 'No other memberships' }}
      >
        {(other) => <MembershipRow membership={other} />}
      </LoadedList>

      {memberships.value && (
        <BtnWell chrome="footer" size="sm">
          <Btn icon="trash-alt" isPending={destroyAllTask.isRunning} onClick={destroyAllTask.start}>
            Remove from Every Organization
          </Btn>
        </BtnWell>
      )}
    </Card>
  );
});
