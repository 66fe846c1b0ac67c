import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { memberChoices } from '@features/management/assignees/member-options';
import { sortBy } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';
import { Avatar } from '@ui/badges/avatar';
import { Card, CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { MenuItem } from '@ui/overlays/menu';
import type { Option } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { addTeamMemberToActionItem, setResponsible } from './team-changes';

type TeamMember = RecordOf<'action-item-team-member'>;

const MIN_SEARCH_LENGTH = 3;

interface Props {
  /** Load it with the meta key `team_member_options`. */
  item: RecordOf<'action-item'>;
}

class Team extends ViewState<Props> {
  @tracked accessor searchText = '';

  readonly addTask = task(this, { captureErrors: true }, function* (userId: string): Flow {
    yield* addTeamMemberToActionItem(this.props.item, userId);
  });

  readonly toggleResponsibleTask = task(this, { captureErrors: true }, (member: TeamMember) =>
    setResponsible(member, !member.isResponsiblePerson),
  );

  readonly removeTask = task(this, { captureErrors: true }, function* (member: TeamMember): Flow {
    const { isResponsiblePerson } = member;

    yield* member.destroyRecord();
    if (isResponsiblePerson) yield* this.props.item.reload({ include: 'responsible-person' });
  });

  get sortedMembers(): TeamMember[] {
    return sortBy(this.props.item.actionItemTeamMembers, (member) => !member.isResponsiblePerson, 'userName');
  }

  get availableMembers(): Option<string>[] {
    const { searchText, props } = this;

    return memberChoices(props.item.teamMemberOptions).filter(
      ({ value, label }) =>
        !props.item.actionItemTeamMembersIds.includes(value) &&
        (searchText.length < MIN_SEARCH_LENGTH || containsText(label, searchText)),
    );
  }

  roleOf({ isResponsiblePerson, userId }: TeamMember): string | undefined {
    if (isResponsiblePerson) return 'Responsible';

    const options = this.props.item.teamMemberOptions;
    const isOutsider = options.length > 0 && options.every(([id]) => String(id) !== userId);

    return isOutsider ? 'Outside the organization' : undefined;
  }
}

/** Lists the people who work on an item, and those who get messages about it. */
export const TeamMembers = observer(function TeamMembers({ item }: Props) {
  const team = useViewState(Team, { item });

  const menuOf = (member: TeamMember) => (
    <>
      <MenuItem icon="star" onClick={() => team.toggleResponsibleTask.start(member)}>
        {member.isResponsiblePerson ? 'Relieve of Responsibility' : 'Make Responsible'}
      </MenuItem>
      <MenuItem icon="trash-alt" isDestructive onClick={() => team.removeTask.start(member)}>
        Remove from Team
      </MenuItem>
    </>
  );

  return (
    <Card title="Team" icon="users">
      {team.sortedMembers.length === 0 ? (
        <EmptyState title="Nobody is on it yet" isCompact />
      ) : (
        <List aria-label="Team" size="xs">
          {team.sortedMembers.map((member) => (
            <ListItem
              key={member.clientId}
              leading={<Avatar name={member.userName} size="sm" />}
              title={member.userName}
              subtitle={team.roleOf(member)}
              menu={item.isEditable && !member.isNew && menuOf(member)}
            />
          ))}
        </List>
      )}

      {item.isEditable && (
        <CardBody className="grid grid-cols-1 gap-2">
          <ServerErrors errors={team.addTask.serverErrors} />
          <Select<string>
            label="Add a team member"
            blankLabel="Add a team member"
            isLabelHidden
            isSearchable
            size="sm"
            value={null}
            options={team.availableMembers}
            onSearch={(text) => (team.searchText = text)}
            onChange={team.addTask.start}
          />
        </CardBody>
      )}
    </Card>
  );
});
