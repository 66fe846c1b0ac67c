import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import { trySave } from '@data/persistence/try-save';
import { referenceTo } from '@data/server/reference-to';
import { Store } from '@data/store/store';
import { type Company, ownedBy } from '@features/management/companies/company';
import { MemberPicker } from '@features/record-controls/pickers/people-pickers';
import { UserLoader } from '@records/option-lists/user-loader';
import { Avatar } from '@ui/badges/avatar';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card, CardBody } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

const CAN_MANAGE = 'current_user_can_manage_open_door_team_memberships';

/** Edits which members receive the organization's issues. */
export const OpenDoorTeam = observer(function OpenDoorTeam({ company }: { company: Company }) {
  const store = useService(Store);
  const fetch = useService(Fetch);
  const queryAll = useService(QueryAll);
  const users = useService(UserLoader);

  const team = useComputedTask(referenceTo(company), (organization) =>
    queryAll.perform('open-door-team-membership', {
      filter: { organization },
      include: 'organization,membership.user',
      only: ({ organizationId: id, organizationModelName: type }) =>
        referenceTo({ type, id }) === organization,
    }),
  );

  const canManage = useComputedTask([company.type, company.id], ([type, id]) =>
    fetch.isGranted(type, id, CAN_MANAGE),
  ).value;

  const addTask = useTask(function* (userId: string | null) {
    const membership = users.membershipsOf(company).find((each) => each.userId === userId);
    if (!membership) return;

    if (yield* trySave(store.create('open-door-team-membership', { ...ownedBy(company), membership })))
      team.retry();
  });

  return (
    <Card title="Open Door Team">
      <LoadedList
        aria-label="Open Door Team"
        from={team}
        empty={{ title: 'Nobody is on the team yet', isCompact: true }}
      >
        {(member) => (
          <ListItem
            leading={<Avatar name={member.membership?.user?.name} />}
            title={member.membership?.user?.name}
            subtitle={member.membership?.title}
            actions={
              canManage && <DeleteBtn model={member} size="sm" label="Remove" afterDestroy={team.retry} />
            }
          />
        )}
      </LoadedList>
      {canManage && (
        <CardBody>
          <MemberPicker
            label="Add a team member"
            organization={company}
            only={({ id }) => !team.value?.some(({ membership }) => membership?.userId === id)}
            value={null}
            onChange={addTask.start}
          />
        </CardBody>
      )}
    </Card>
  );
});
