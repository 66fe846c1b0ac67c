import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRecord } from '@data/loading/use-record';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import type { ClearableProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { teamMemberChoices } from './team-members';

/** One of a customer's team. It holds a user's id. */
export const TeamMemberSelect = observer(function TeamMemberSelect(
  props: ClearableProps<string> & { customerId: Maybe<string>; blankLabel?: string },
) {
  const store = useService(Store);
  const { userId } = useService(SessionUser);

  const team = useComputedTask(props.customerId, function* (id) {
    if (!id) return [];

    const customer = yield* store.find('customer', id, {
      reload: true,
      meta: { customer: 'team_member_options' },
    });
    return customer.teamMemberOptions;
  });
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
