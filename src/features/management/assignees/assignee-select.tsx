import { useService } from '@core/services/use-service';
import { useRecord } from '@data/loading/use-record';
import { SessionUser } from '@session/user/session-user';
import type { ClearableProps } from '@ui/inputs/input-props';
import { Select } from '@ui/selects/select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { observer } from 'mobx-react-lite';
import { memberChoices, type OrganizationRef, useMemberOptions } from './member-options';

/** Lets the user choose a member of an organization, by user id. Only administrators can choose administrators. */
export const AssigneeSelect = observer(function AssigneeSelect(
  props: ClearableProps<string> & { organization: OrganizationRef; blankLabel?: string },
) {
  const { isAdmin } = useService(SessionUser);
  const { choices, loading } = useWhenOpened(useMemberOptions(props.organization));
  const chosen = useRecord('user', props.value);

  return (
    <Select<string>
      {...props}
      {...loading}
      options={memberChoices(choices.filter(([, , role]) => isAdmin || role !== 'admin'))}
      selectedLabel={chosen?.name}
    />
  );
});
