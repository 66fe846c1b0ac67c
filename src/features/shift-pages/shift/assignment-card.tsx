import { ChooseDriverDialog, ChooseTrailerDialog } from '@features/shifts/assigning/choose-dialogs';
import { ShiftDriver } from '@features/shifts/details/shift-driver';
import { AcknowledgementStatus, RefusalStatus } from '@features/shifts/driver-answers/answer-statuses';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { DriverDayDialog } from '@features/shifts/inline-editors/driver-day-dialog';
import { TractorSwapDialog } from '@features/shifts/inline-editors/tractor-swap-dialog';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

type Editor = 'driver' | 'trailer' | 'tractor' | 'driver day';

/** Where a trucker's dispatcher mans a working shift. */
export const AssignmentCard = observer(function AssignmentCard({
  shift,
  reload,
}: ShiftProps & { reload: () => void }) {
  const [editor, setEditor] = useState<Editor>();
  const onClose = () => setEditor(undefined);
  const awaited = { tenderJobScheduleShiftId: shift.id, shift };

  const opener = (kind: Editor, isSet: boolean) => (
    <Btn
      size="sm"
      icon={isSet ? 'edit' : undefined}
      aria-label={`${isSet ? 'Change' : 'Choose'} ${kind}`}
      onClick={() => setEditor(kind)}
    >
      {isSet ? undefined : 'Choose'}
    </Btn>
  );

  return (
    <>
      <Card
        title="Assignment"
        actions={
          shift.truckerShiftSetId && (
            <Btn variant="ghost" size="sm" onClick={() => setEditor('driver day')}>
              Edit Driver Day
            </Btn>
          )
        }
      >
        <CardRow label="Driver" actions={opener('driver', shift.hasDriverAssigned)}>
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
        <CardRow label="Trailer" valueIfBlank="Not set" actions={opener('trailer', !!shift.trailerId)}>
          {shift.trailer?.number}
        </CardRow>
        <CardRow label="Tractor" valueIfBlank="Not set" actions={opener('tractor', !!shift.tractorId)}>
          {shift.tractor?.number}
        </CardRow>
      </Card>

      {editor === 'driver' && <ChooseDriverDialog shift={shift} afterSave={reload} onClose={onClose} />}
      {editor === 'trailer' && <ChooseTrailerDialog shift={shift} afterSave={reload} onClose={onClose} />}
      {editor === 'tractor' && <TractorSwapDialog shift={shift} onClose={onClose} />}
      {editor === 'driver day' && shift.truckerShiftSetId && (
        <DriverDayDialog driverDayId={shift.truckerShiftSetId} onClose={onClose} />
      )}
    </>
  );
});
