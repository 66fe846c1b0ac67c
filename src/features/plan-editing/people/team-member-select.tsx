import { useService } from '@core/services/use-service';
import { useRecord } from '@data/loading/use-record';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import type { ClearableProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { CustomerTeams } from './customer-teams';
import { teamMemberChoices } from './team-members';

/** One of a customer's team. It holds a user's id. */
export const TeamMemberSelect = observer(function TeamMemberSelect(
  props: ClearableProps<string> & { customerId: Maybe<string>; blankLabel?: string },
) {
  const { userId } = useService(SessionUser);

  const team = useService(CustomerTeams).forCustomer(props.customerId);
  const chosen = useRecord('user', team.isLoading ? null : props.value);

  return (
    <Select<string>
      {...props}
      {...loadingProps(team)}
      options={teamMemberChoices(team.value, userId)}
      selectedLabel={chosen?.name}
    />
  );
});
