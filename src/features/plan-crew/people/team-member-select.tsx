import { useService } from '@core/services/use-service';
import { useRecord } from '@data/loading/use-record';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import type { ClearableProps } from '@ui/inputs/input-props';
import { Select } from '@ui/selects/select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { observer } from 'mobx-react-lite';
import { CustomerTeams } from './customer-teams';
import { teamMemberChoices } from './team-members';

/** Chooses a member of a customer's team. Its value is the id of a user. */
export const TeamMemberSelect = observer(function TeamMemberSelect(
  props: ClearableProps<string> & { customerId: Maybe<string>; blankLabel?: string },
) {
  const { userId } = useService(SessionUser);

  const { choices, loading } = useWhenOpened(useService(CustomerTeams).forCustomer(props.customerId));
  const chosen = useRecord('user', props.value);

  return (
    <Select<string>
      {...props}
      {...loading}
      options={teamMemberChoices(choices, userId)}
      selectedLabel={chosen?.name}
    />
  );
});
