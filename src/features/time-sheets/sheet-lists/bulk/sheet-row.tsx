import { useService } from '@core/services/use-service';
import { QueryAll } from '@data/loading/query-all';
import { stillDeletable } from '@features/time-sheets/sheet-form/still-deletable';
import { dayOf } from '@lib/dates/day';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatInZone } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatRange } from '@platform/time/use-format-date-time';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface Props {
  name: string;
  facts: readonly Maybe<string>[];
  timeSheet: Maybe<TimeSheet>;
  isShowingLineItems: boolean;
  /** Left out if the subject cannot have a sheet, or if the user may not enter its hours. */
  onEdit?: () => void;
  afterDestroy: () => void;
  menu?: ReactNode;
}

/** A driver's day, a laborer or a machine, with its time sheet or the way to make one. */
export const SheetRow = observer(function SheetRow({
  name,
  facts,
  timeSheet,
  isShowingLineItems,
  onEdit,
  afterDestroy,
  menu,
}: Props) {
  const formatRange = useFormatRange();
  const queryAll = useService(QueryAll);
  const timeZone = timeSheet ? zoneOf(timeSheet) : undefined;
  const isNoShow = !!timeSheet?.timeSheetNoShows.length;
  const subject = timeSheet?.peek('subject');
  const dayOfWork = subject?.isA('crew-requirement') ? subject.startOnEffective : undefined;

  /** Names the day of hours on another day than that of the list: the job takes several days, or was put off after a start. */
  const otherDayOf = (at: Maybe<Date>) =>
    at && timeZone && dayOfWork && dayOf(at, timeZone) !== dayOfWork
      ? formatInZone(at, 'ddd', timeZone)
      : null;

  return (
    <ListItem
      title={name}
      subtitle={<Facts of={facts} />}
      link={
        timeSheet ? { to: 'browse.time-sheets.show', params: { time_sheet_id: timeSheet.id } } : undefined
      }
      menu={menu}
      aside={
        timeSheet ? (
          <>
            {isNoShow && <Badge tone="red">No-show</Badge>}
            {/* Somebody may have come after all, and then has hours. */}
            {(!isNoShow || timeSheet.durationMinutes > 0) && (
              <span className="font-medium text-ink tabular-nums">
                {formatHoursMinutes(timeSheet.durationMinutes)}
              </span>
            )}
            <StatusBadge status={timeSheet.status} />
          </>
        ) : (
          <Badge>No time sheet</Badge>
        )
      }
      actions={
        onEdit &&
        (timeSheet?.isEditable ?? true) && (
          <>
            <Btn
              icon={timeSheet ? 'edit' : 'plus'}
              aria-label={`${timeSheet ? 'Edit' : 'Add'} the time sheet of ${name}`}
              onClick={onEdit}
            />
            {timeSheet && (
              <DeleteBtn
                model={timeSheet}
                size="sm"
                recheck={(sheets) => stillDeletable(queryAll, sheets)}
                afterDestroy={afterDestroy}
              />
            )}
          </>
        )
      }
    >
      {isShowingLineItems &&
        sortBy(timeSheet?.timeSheetLineItems, 'startAt').map((item) => (
          <p key={item.clientId} className="text-xs/5 wrap-anywhere text-ink-muted tabular-nums">
            {joinPresent(
              [
                joinPresent(
                  [
                    otherDayOf(item.startAt),
                    formatRange(item.startAt, item.endAt, { timeZone, asEntered: true }),
                  ],
                  ' ',
                ),
                formatHoursMinutes(item.durationMinutes),
                item.costCode?.label,
                item.timeSheetLineItemClassification?.name,
                item.description,
              ],
              ' · ',
            )}
          </p>
        ))}
    </ListItem>
  );
});
