import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { ResponsiblePersonPicker } from '@features/management/action-items/item/responsible-person-picker';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatKey } from '@lib/labels/key-labels';
import { joinPresent } from '@lib/text/join';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { ActionItemMetadata } from '@records/action-items/action-item-metadata';
import { TRACKER_STATUS_OPTIONS } from '@records/action-items/action-item-tracker';
import { Btn } from '@ui/buttons/btn';
import { TextLink } from '@ui/navigation/text-link';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { dueState } from './due-state';
import { KIND_LOOKS, PillSelect, STATUS_LOOKS } from './pill-select';
import { type ActionItem, TrackerChanges } from './tracker-changes';
import { TrackerSummary } from './tracker-summary';

const DUE_LOOKS = {
  none: 'text-ink-subtle',
  overdue: 'font-bold text-danger-ink',
  soon: 'text-warning-ink',
  later: '',
};

interface Props {
  /** Sorted by rank. */
  items: readonly ActionItem[];
  isShowingSummaries: boolean;
  /** Called after a move, because it also changes the ranks of other trackers. */
  afterMove: () => void;
}

export const TrackerTable = observer(function TrackerTable({ items, isShowingSummaries, afterMove }: Props) {
  const { updateTask } = useService(TrackerChanges);
  const { kinds, statuses } = useService(ActionItemMetadata);
  const today = useService(DateTimeFormatter).readersToday();

  const moveTask = useTask(function* (item: ActionItem, priorityPosition: number | 'up' | 'down') {
    yield* updateTask.performUnlinked(item, { priorityPosition });
    afterMove();
  });

  const setTask = useTask(function* (item: ActionItem, values: { kind: string } | { status: string }) {
    yield* trySave(item, values, { failureMessage: 'There was an issue saving your changes' });
  });

  return (
    <DataTable
      title="Action items"
      rows={items}
      rowKey={({ id }) => id}
      emptyText="No action items match."
      details={{
        labelOf: ({ title }) => title ?? '',
        isShowingAll: isShowingSummaries,
        render: (item) => (
          <TrackerSummary item={item} items={items} onMove={(rank) => moveTask.start(item, rank)} />
        ),
      }}
      columns={[
        {
          header: '#',
          value: ({ tracker }) => tracker?.priorityIndex,
          cell: (item) => (
            <span className="flex items-center">
              <span className="w-6 tabular-nums">{item.tracker?.priorityIndex}</span>
              {(['up', 'down'] as const).map((direction) => (
                <Btn
                  key={direction}
                  size="xs"
                  variant="ghost"
                  icon={`arrow-${direction}`}
                  aria-label={joinPresent(['Move', item.title, direction])}
                  onClick={() => moveTask.start(item, direction)}
                />
              ))}
            </span>
          ),
        },
        {
          header: 'Title',
          value: ({ title }) => title,
          className: 'min-w-48 whitespace-normal',
          cell: ({ title, showLink }) =>
            showLink ? <TextLink {...showLink}>{title || 'Untitled'}</TextLink> : title,
        },
        {
          header: 'Tracker',
          cell: (item) => (
            <PillSelect
              label="Tracker status"
              value={item.tracker?.status}
              blankLabel="Not tracked"
              options={TRACKER_STATUS_OPTIONS}
              looks={STATUS_LOOKS}
              onChange={(status) => updateTask.start(item, { status })}
            />
          ),
        },
        {
          header: 'Status',
          cell: (item) => (
            <PillSelect
              label="Status"
              value={item.status}
              blankLabel={formatKey(item.computedStatus)}
              options={statuses}
              looks={STATUS_LOOKS}
              onChange={(status) => setTask.start(item, { status })}
            />
          ),
        },
        {
          header: 'Kind',
          cell: (item) => (
            <PillSelect
              label="Kind"
              value={item.kind}
              blankLabel="No Kind"
              options={kinds}
              looks={KIND_LOOKS}
              onChange={(kind) => setTask.start(item, { kind })}
            />
          ),
        },
        {
          header: 'Responsible',
          className: 'min-w-48',
          isWideOnly: true,
          cell: (item) => <ResponsiblePersonPicker item={item} />,
        },
        {
          header: 'Due',
          value: ({ dueOn }) => dueOn,
          cell: ({ dueOn }) => (
            <span className={DUE_LOOKS[dueState(dueOn, today)]}>{formatDay(dueOn) || 'Not set'}</span>
          ),
        },
      ]}
    />
  );
});
