import { ShiftDriver } from '@features/shifts/details/shift-driver';
import { AcknowledgementStatus, RefusalStatus } from '@features/shifts/driver-answers/answer-statuses';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { DriverDayDialog } from '@features/shifts/inline-editors/driver-day-dialog';
import { TractorSwapDialog } from '@features/shifts/inline-editors/tractor-swap-dialog';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

/** Where a trucker's dispatcher mans a working shift. */
export const AssignmentCard = observer(function AssignmentCard({ shift }: ShiftProps) {
  const [dialog, setDialog] = useState<'tractor' | 'driver day'>();
  const onClose = () => setDialog(undefined);
  const awaited = { tenderJobScheduleShiftId: shift.id, shift };

  return (
    <>
      <Card
        title="Assignment"
        actions={
          shift.truckerShiftSetId && (
            <Btn variant="ghost" size="sm" onClick={() => setDialog('driver day')}>
              Edit Driver Day
            </Btn>
          )
        }
      >
        <CardRow
          label="Driver"
          actions={
            <BtnLinkTo to="~shifts.show.edit.driver" {...look('driver', shift.hasDriverAssigned)}>
              {shift.hasDriverAssigned ? undefined : 'Choose'}
            </BtnLinkTo>
          }
        >
          <div className="grid grid-cols-1 gap-1">
            <ShiftDriver shift={shift} />
            {shift.hasDriverAssigned && (
              <div>
                <AcknowledgementStatus {...awaited} driverId={shift.sellerOperationsContactId} />
              </div>
            )}
            <RefusalStatus {...awaited} />
          </div>
        </CardRow>
        <CardRow
          label="Trailer"
          valueIfBlank="Unassigned"
          actions={
            <BtnLinkTo to="~shifts.show.edit.trailer" {...look('trailer', !!shift.trailerId)}>
              {shift.trailerId ? undefined : 'Choose'}
            </BtnLinkTo>
          }
        >
          {shift.trailer?.number}
        </CardRow>
        <CardRow
          label="Tractor"
          valueIfBlank="Unassigned"
          actions={
            // Until the shift has ended its tractor follows the trailer, so that one is changed with it.
            shift.hasEnded ? (
              <BtnLinkTo to="~shifts.show.edit.tractor" {...look('tractor', !!shift.tractorId)}>
                {shift.tractorId ? undefined : 'Choose'}
              </BtnLinkTo>
            ) : (
              <Btn {...look('tractor', !!shift.tractorId)} onClick={() => setDialog('tractor')}>
                {shift.tractorId ? undefined : 'Choose'}
              </Btn>
            )
          }
        >
          {shift.tractor?.number}
        </CardRow>
      </Card>

      {dialog === 'tractor' && <TractorSwapDialog shift={shift} onClose={onClose} />}
      {dialog === 'driver day' && shift.truckerShiftSetId && (
        <DriverDayDialog driverDayId={shift.truckerShiftSetId} onClose={onClose} />
      )}
    </>
  );
});

const look = (what: string, isSet: boolean) =>
  isSet
    ? ({ size: 'sm', icon: 'edit', 'aria-label': `Change ${what}` } as const)
    : ({ size: 'sm', 'aria-label': `Choose ${what}` } as const);
