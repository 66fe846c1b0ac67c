import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';

type TeamMember = RecordOf<'action-item-team-member'>;

export function addTeamMemberToActionItem(
  actionItem: RecordOf<'action-item'>,
  userId: string,
  { isResponsiblePerson = false } = {},
): Run<TeamMember> {
  const member = actionItem.use(Store).create('action-item-team-member', { actionItem, userId });

  return saveValues(member, isResponsiblePerson ? { isResponsiblePerson } : {}, {
    include: 'user,action-item.action-item-team-members',
  });
}

/**
 * Makes a member the responsible person. The server then takes the flag off the former one, so the response includes the whole
 * team.
 */
export function* setResponsible(member: TeamMember, isResponsiblePerson: boolean): Flow {
  yield* saveValues(
    member,
    { isResponsiblePerson },
    { include: 'action-item,action-item.action-item-team-members' },
  );

  const news = isResponsiblePerson ? 'is now the responsible person!' : 'no longer the responsible person.';
  if (member.userName) member.use(FlashMessages).success(`${member.userName} ${news}`);
}
