import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { Store } from '@data/store/store';
import { isSameInstant } from '@lib/dates/compare-dates';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { ListItem } from '@ui/lists/list-item';
import { MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { RescheduleShiftDialog } from '../editing/reschedule-shift-dialog';
import { SplitShiftDialog } from '../editing/split-shift-dialog';
import type { OfferedShift, OfferedTender } from './records/offered-tender';
import { OFFERED_TENDER } from './trucker-offered-tenders';

const WORKING_SHIFT = 'accepted-broker-tender-job-schedule-shift';

const AFTER_SPLIT = [
  'tender-job-schedule-shifts',
  'tender-job-schedule-shifts.job-schedule-shift',
  'tender-job-schedule-shifts.job-schedule-shift.start-site',
  `tender-job-schedule-shifts.job-schedule-shift.${WORKING_SHIFT}`,
  'tender-job-schedule-shifts.seller-operations-contact',
];

type Planned = RecordOf<'job-schedule-shift'>;

interface Props {
  shift: OfferedShift;
  tender: OfferedTender;
}

class ShiftRow extends ViewState<Props> {
  @tracked accessor form: { kind: 'split' | 'reschedule'; planned: Planned } | undefined;

  readonly close = () => (this.form = undefined);

  /** Loads the whole planned shift for the dialogs, because the card has only a light copy. */
  openTask = task(this, { policy: 'restartable' }, function* (kind: 'split' | 'reschedule'): Flow {
    const id = this.props.shift.jobScheduleShiftId ?? '';

    this.form = { kind, planned: yield* this.use(Store).find('job-schedule-shift', id, { reload: true }) };
  });

  afterSplitSaveTask = task(this, function* (planned: Planned): Flow {
    const { tender } = this.props;

    yield* planned.reload();
    yield* tender.reloadHasManyTask.perform('tenderJobScheduleShifts');
    yield* this.use(Store).query(OFFERED_TENDER, { filter: { id: tender.id }, include: AFTER_SPLIT });
  });

  afterRescheduleSaveTask = task(this, function* ({ id }: Planned): Flow {
    yield* this.use(Store).query('job-schedule-shift', {
      filter: { id },
      include: [WORKING_SHIFT, `${WORKING_SHIFT}.seller-operations-contact`],
    });
    yield* this.props.shift.reload();
  });
}

export const OfferedShiftRow = observer(function OfferedShiftRow(props: Props) {
  const { shift } = props;
  const row = useViewState(ShiftRow, props);
  const formatWhen = useFormatWhen();
  const timeOf = (at: Maybe<Date>) => formatWhen(at, { timeZone: zoneOf(shift) });
  const { form } = row;
  // The offers refresh while the trucker asks its drivers who can come at the time that it has read.
  const [readStartAt] = useState(shift.startAt);
  const planned = shift.jobScheduleShift;

  return (
    <ListItem
      title={timeOf(shift.startAt)}
      subtitle={shift.tenderedTrailerClassification?.name}
      aside={shift.isFlexible && <Badge>Flexible</Badge>}
      menu={
        <>
          <MenuItem icon="layers" onClick={() => row.openTask.start('split')}>
            Split
          </MenuItem>
          <MenuItem
            icon="calendar-clock"
            isDisabled={!shift.isFlexible}
            onClick={() => row.openTask.start('reschedule')}
          >
            Reschedule
          </MenuItem>
        </>
      }
    >
      {readStartAt && !isSameInstant(readStartAt, shift.startAt) && (
        <p className="text-warning-ink">Moved from {timeOf(readStartAt)}</p>
      )}
      {planned?.dispatchInstructions && (
        <p className="wrap-anywhere text-ink-muted">{planned.dispatchInstructions}</p>
      )}
      {form?.kind === 'split' && (
        <SplitShiftDialog
          shift={form.planned}
          afterSave={() => row.afterSplitSaveTask.start(form.planned)}
          onClose={row.close}
        />
      )}
      {form?.kind === 'reschedule' && (
        <RescheduleShiftDialog
          shift={form.planned}
          afterSave={() => row.afterRescheduleSaveTask.start(form.planned)}
          onClose={row.close}
        />
      )}
    </ListItem>
  );
});
