import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { Store } from '@data/store/store';
import { ChooseDriverDialog } from '@features/shifts/assigning/choose-dialogs';
import type { Shift } from '@features/shifts/frame/shift';
import { sortByDate } from '@lib/dates/compare-dates';
import { formatJobLabel } from '@lib/labels/job-labels';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { BoardProps } from './status-board';

const CHOICE_INCLUDES = 'trailer,tractor,tender.seller';

/**
 * The shifts without a driver. The board loads a shift only if it has a driver or a drafted one, so these have a draft. A drafted
 * driver has not been told yet.
 */
export const Undriven = observer(function Undriven({ board }: BoardProps) {
  const { formatEnd } = useService(DateTimeFormatter);
  const shifts = sortByDate(
    board.shifts.filter(({ driverId }) => !driverId),
    'startAt',
  );
  if (shifts.length === 0) return null;

  return (
    <Card shouldAnimate={false}>
      <CardSection title="Drivers Only Drafted" summary={shifts.length} tone="yellow">
        <List aria-label="Shifts with a drafted driver">
          {shifts.map((shift) => (
            <ListItem
              key={shift.id}
              title={formatJobLabel(shift.jobProductionPlan)}
              subtitle={formatEnd(board.status.props.day, shift.startAt, { timeZone: zoneOf(shift) })}
              actions={
                board.status.props.organizationModelName !== 'customer' && (
                  <AssignDriver shiftId={shift.id} afterSave={() => board.status.refreshTask.start()} />
                )
              }
              aside={
                shift.sellerOperationsContactDraft ? (
                  <Badge tone="yellow">Drafted: {shift.sellerOperationsContactDraft.name}</Badge>
                ) : (
                  <Badge tone="red">Unassigned</Badge>
                )
              }
            />
          ))}
        </List>
      </CardSection>
    </Card>
  );
});

const AssignDriver = observer(function AssignDriver(props: { shiftId: string; afterSave: () => void }) {
  const store = useService(Store);
  const [shift, setShift] = useState<Shift | null>(null);

  const openTask = useTask({ policy: 'drop' }, function* () {
    setShift(
      yield* store.find('tender-job-schedule-shift', props.shiftId, {
        include: CHOICE_INCLUDES,
        reload: true,
      }),
    );
  });

  return (
    <>
      <Btn size="sm" isPending={openTask.isRunning} onClick={() => openTask.start()}>
        Assign Driver
      </Btn>
      {shift && (
        <ChooseDriverDialog shift={shift} afterSave={props.afterSave} onClose={() => setShift(null)} />
      )}
    </>
  );
});
