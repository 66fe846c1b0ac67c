import { useService } from '@core/services/use-service';
import { memberChoices, useMemberOptions } from '@features/management/assignees/member-options';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { InputProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { Captain } from '../tree/objective-tree';

interface Props extends InputProps<string, string | null> {
  part: Captain;
  /** The branch whose people are offered, outside any branch's pages. */
  branchId: Maybe<string>;
  /** Shown until the people have loaded. */
  personName?: Maybe<string>;
}

/** Owners may be any member of the branch; captains are always administrators. */
export const CaptainSelect = observer(function CaptainSelect({
  part,
  branchId,
  personName,
  ...props
}: Props) {
  const members = useMemberOptions({ type: 'broker', id: useService(NavHierarchy).branchId ?? branchId });
  const offered = members.value?.filter(([, , role]) => part === 'owner' || role === 'admin');

  return (
    <Select<string>
      blankLabel="None"
      isClearable
      {...props}
      {...loadingProps(members)}
      options={memberChoices(offered)}
      selectedLabel={personName}
    />
  );
});
