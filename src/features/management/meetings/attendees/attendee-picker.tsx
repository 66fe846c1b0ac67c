import { useService } from '@core/services/use-service';
import { memberChoices, useMemberOptions } from '@features/management/assignees/member-options';
import type { Company } from '@features/management/companies/company';
import { sortBy } from '@lib/lists/sort-by';
import { SessionUser } from '@session/user/session-user';
import { Select } from '@ui/selects/select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { observer } from 'mobx-react-lite';

interface Props {
  host: Company;
  existingUserIds: readonly string[];
  onPick: (userId: string, name: string) => void;
}

/** Chooses people of the organization who are not attendees yet. Only administrators can add administrators. */
export const AttendeePicker = observer(function AttendeePicker({ host, existingUserIds, onPick }: Props) {
  const { isAdmin } = useService(SessionUser);
  const { choices, loading } = useWhenOpened(useMemberOptions(host));
  const options = memberChoices(
    choices.filter(([id, , role]) => !existingUserIds.includes(String(id)) && (isAdmin || role !== 'admin')),
  );

  return (
    <Select<string>
      {...loading}
      label="Add attendee"
      isLabelHidden
      blankLabel="Add attendee"
      options={sortBy(options, 'label')}
      value={null}
      onChange={(id: string) => onPick(id, options.find(({ value }) => value === id)?.label ?? '')}
    />
  );
});
