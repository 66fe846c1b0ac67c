import { useService } from '@core/services/use-service';
import { UserPicker } from '@features/record-controls/pickers/people-pickers';
import { sortByDescending } from '@lib/lists/sort-by';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { NumberInput } from '@ui/inputs/number-input';
import { Switch } from '@ui/inputs/switch';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import { type ActionItem, rankAfter, TrackerChanges } from './tracker-changes';
import { UpdateRequests } from './update-requests';

interface Props {
  item: ActionItem;
  /** The items after which this one can be placed. */
  items: readonly ActionItem[];
  onMove: (rank: number) => void;
}

/** The details of a row: who works on the item, and what others have asked them. */
export const TrackerSummary = observer(function TrackerSummary({ item, items, onMove }: Props) {
  const { updateTask } = useService(TrackerChanges);
  const { tracker } = item;
  const others = items.filter((other) => other !== item && other.tracker);

  const [lastUpdate] = sortByDescending(
    tracker?.updateRequests.filter(({ isFulfilled }) => isFulfilled),
    ({ updatedAt }) => updatedAt?.getTime(),
  );

  const effort = useAutosave<number | null>({
    label: 'Effort in minutes',
    value: tracker?.devEffortMinutes ?? null,
    typingPause: 1000,
    save: (devEffortMinutes) => updateTask.perform(item, { devEffortMinutes }),
  });

  function moveAfter(id: string) {
    const target = others.find((other) => other.id === id)?.tracker?.priorityIndex;

    // An item without a tracker has no rank yet, so it counts as the last one.
    if (target != null) onMove(rankAfter(tracker?.priorityIndex ?? Infinity, target));
  }

  return (
    <div className="grid grid-cols-1 gap-4 py-2 whitespace-normal">
      <div className="grid grid-cols-1 items-end gap-3 md:grid-cols-2 xl:grid-cols-5">
        <UserPicker
          label="Developer"
          isClearable
          value={tracker?.devAssigneeId}
          onChange={(devAssigneeId: string | null) => updateTask.start(item, { devAssigneeId })}
        />
        <UserPicker
          label="Customer success"
          isClearable
          value={tracker?.customerSuccessAssigneeId}
          onChange={(customerSuccessAssigneeId: string | null) =>
            updateTask.start(item, { customerSuccessAssigneeId })
          }
        />
        <NumberInput {...effort} />
        <Select<string>
          label="Move after"
          value={null}
          options={idOptions(others, 'title')}
          onChange={moveAfter}
        />
        <Switch
          label="Due date agreed"
          value={tracker?.hasDueDateAgreement ?? false}
          onChange={(hasDueDateAgreement) => updateTask.start(item, { hasDueDateAgreement })}
        />
      </div>
      {lastUpdate && (
        <div>
          <p className="text-sm text-ink-muted">Last update, from {lastUpdate.requestedFrom?.name}</p>
          <Markdown text={lastUpdate.updateNote} keepLineBreaks />
        </div>
      )}
      <UpdateRequests item={item} />
    </div>
  );
});
