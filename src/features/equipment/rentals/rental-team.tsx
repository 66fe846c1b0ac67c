import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { useQueryAll } from '@data/loading/use-query-all';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { memberChoices, useMemberOptions } from '@features/management/assignees/member-options';
import { Avatar } from '@ui/badges/avatar';
import { Card, CardBody } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { MenuItem } from '@ui/overlays/menu';
import { Select } from '@ui/selects/select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { observer } from 'mobx-react-lite';

const INCLUDES = 'user,organization';

/** Edits which members of a branch look after its rentals. */
export const RentalTeam = observer(function RentalTeam({
  branchId,
  canEdit,
}: {
  branchId: string;
  canEdit: boolean;
}) {
  const [queryAll, store] = [useService(QueryAll), useService(Store)];
  const { choices, loading: choicesLoading } = useWhenOpened(
    useMemberOptions({ type: 'broker', id: branchId }),
  );

  const loading = useQueryAll('broker-membership', {
    filter: { is_equipment_rental_team_member: true, organization: branchId },
    include: INCLUDES,
  });
  const team = store
    .peekAll('broker-membership')
    .filter((each) => each.organizationId === branchId && each.isEquipmentRentalTeamMember);
  const candidates = choices.filter(
    ([id, , role]) => role !== 'admin' && team.every(({ userId }) => Number(userId) !== Number(id)),
  );

  const addTask = useTask({ policy: 'enqueue' }, function* (user: string) {
    const memberships = yield* queryAll.perform('broker-membership', {
      filter: { user, organization: branchId },
      include: INCLUDES,
      only: (each) => each.userId === user && each.organizationId === branchId,
    });

    yield* trySave(memberships.slice(0, 1), { isEquipmentRentalTeamMember: true });
  });

  const removeTask = useTask(function* (membership: (typeof team)[number]) {
    yield* trySave(membership, { isEquipmentRentalTeamMember: false });
  });

  return (
    <Card title="Rental Team">
      <LoadedList
        aria-label="Rental team"
        from={loading}
        items={team}
        empty={{ isCompact: true, title: 'Nobody yet' }}
      >
        {(membership) => (
          <ListItem
            leading={<Avatar name={membership.user?.name} />}
            title={membership.user?.name}
            menu={
              canEdit && (
                <MenuItem icon="times" onClick={() => removeTask.start(membership)}>
                  Remove from Team
                </MenuItem>
              )
            }
          />
        )}
      </LoadedList>

      {canEdit && (
        <CardBody>
          <Select<string>
            label="Add a team member"
            isLabelHidden
            blankLabel="Add a team member"
            {...choicesLoading}
            options={memberChoices(candidates)}
            value={null}
            onChange={addTask.start}
          />
        </CardBody>
      )}
    </Card>
  );
});
