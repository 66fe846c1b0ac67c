import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { joinPresent } from '@lib/text/join';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { durationOf } from '@records/plans/segments/rundown';
import { ListItem } from '@ui/lists/list-item';
import { MenuItem } from '@ui/overlays/menu';
import { SelectBox } from '@ui/selection/select-box';
import { observer } from 'mobx-react-lite';
import type { Segment } from './segment-form';
import type { SegmentList } from './segment-list';

interface Props {
  segment: Segment;
  list: SegmentList;
  onEdit: () => void;
}

export const SegmentRow = observer(function SegmentRow({ segment, list, onEdit }: Props) {
  const formatRange = useFormatRange();
  const { isProductive, description, materialType, materialSite, costCode } = segment;

  const material = materialType?.displayName || materialType?.name;
  const title = description || (isProductive ? (material ?? 'Production') : 'Pause');

  return (
    <ListItem
      title={title}
      subtitle={joinPresent(
        [description && (material ?? 'Pause'), materialSite?.name, costCode?.label],
        ' · ',
      )}
      icon={isProductive ? 'truck' : 'pause'}
      leading={list.isBulkChanging && <SelectBox selection={list.selection} item={segment} name={title} />}
      onClick={list.isBulkChanging ? () => list.selection.toggle(segment) : onEdit}
      aside={
        <div className="tabular-nums sm:text-right">
          {segment.jobProductionPlan?.isStartKnown && (
            <div className="font-medium text-ink">
              {formatRange(segment.startTime, segment.endTime, { timeZone: segment.timeZoneId })}
            </div>
          )}
          <div className="text-[0.8125rem]/4.5">
            {isProductive &&
              `${formatQuantity(segment.quantity)} tons at ${formatQuantity(segment.quantityPerHour)}/hr · `}
            {formatHoursMinutes(Math.round(durationOf(segment)))}
          </div>
        </div>
      }
      menu={
        !list.isBulkChanging && (
          <>
            <MenuItem icon="edit" onClick={onEdit}>
              Edit
            </MenuItem>
            <MenuItem
              icon="arrow-up"
              isDisabled={segment === list.segments[0]}
              onClick={() => list.moveTask.start(segment, -1)}
            >
              Move Earlier
            </MenuItem>
            <MenuItem
              icon="arrow-down"
              isDisabled={segment === list.segments.at(-1)}
              onClick={() => list.moveTask.start(segment, 1)}
            >
              Move Later
            </MenuItem>
            <MenuItem icon="trash-alt" isDestructive onClick={() => list.deleteTask.start(segment)}>
              Delete
            </MenuItem>
          </>
        )
      }
    />
  );
});
