import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { ServerErrors } from '@ui/errors/server-errors';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { setResponsible } from './team-changes';

/** Chooses the responsible person among the members of an item's team. */
export const ResponsiblePersonPicker = observer(function ResponsiblePersonPicker({
  item,
}: {
  item: RecordOf<'action-item'>;
}) {
  const members = item.actionItemTeamMembers;

  const updateResponsiblePersonTask = useTask({ captureErrors: true }, function* (memberId: string) {
    const member = members.find(({ id }) => id === memberId);
    if (member) yield* setResponsible(member, true);
  });

  return (
    <div className="grid grid-cols-1 gap-2">
      <Select<string>
        label="Responsible person"
        isLabelHidden
        size="sm"
        blankLabel="Nobody"
        emptyText="Add somebody to the team first."
        options={idOptions(members, 'userName')}
        value={members.find((member) => member.isResponsiblePerson)?.id}
        isDisabled={updateResponsiblePersonTask.isRunning}
        onChange={updateResponsiblePersonTask.start}
      />
      <ServerErrors errors={updateResponsiblePersonTask.serverErrors} />
    </div>
  );
});
