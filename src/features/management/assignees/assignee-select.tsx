import { useService } from '@core/services/use-service';
import { useRecord } from '@data/loading/use-record';
import { SessionUser } from '@session/user/session-user';
import type { ClearableProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { memberChoices, type OrganizationRef, useMemberOptions } from './member-options';

/** One of an organization's members, by user id. Only an administrator is offered the administrators. */
export const AssigneeSelect = observer(function AssigneeSelect(
  props: ClearableProps<string> & { organization: OrganizationRef; blankLabel?: string },
) {
  const { isAdmin } = useService(SessionUser);
  const members = useMemberOptions(props.organization);
  const assignableUsers = memberChoices(members.value?.filter(([, , role]) => isAdmin || role !== 'admin'));

  const isListed = members.isLoading || assignableUsers.some(({ value }) => value === props.value);
  const outsider = useRecord('user', isListed ? null : props.value);

  return (
    <Select<string>
      {...props}
      {...loadingProps(members)}
      options={assignableUsers}
      selectedLabel={outsider?.name}
    />
  );
});
