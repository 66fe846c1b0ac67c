import { useService } from '@core/services/use-service';
import { useRecord } from '@data/loading/use-record';
import { memberChoices, useMemberOptions } from '@features/management/assignees/member-options';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { InputProps } from '@ui/inputs/input-props';
import { Select } from '@ui/selects/select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { observer } from 'mobx-react-lite';
import type { Captain } from '../tree/objective-tree';

interface Props extends InputProps<string, string | null> {
  part: Captain;
  /** The branch whose people are offered. Needed only on pages that belong to no branch. */
  branchId: Maybe<string>;
}

/** Chooses an owner or a captain. Any member of the branch can be an owner, but only administrators can be captains. */
export const CaptainSelect = observer(function CaptainSelect({ part, branchId, ...props }: Props) {
  const members = useMemberOptions({ type: 'broker', id: useService(NavHierarchy).branchId ?? branchId });
  const { choices, loading } = useWhenOpened(members);
  const chosen = useRecord('user', props.value);

  return (
    <Select<string>
      blankLabel="None"
      isClearable
      {...props}
      {...loading}
      options={memberChoices(choices.filter(([, , role]) => part === 'owner' || role === 'admin'))}
      selectedLabel={chosen?.name}
    />
  );
});
