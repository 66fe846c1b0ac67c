import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfRefused } from '@data/loading/or-if-refused';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { type Absence, absencesOf } from '@features/shifts/assigning/engagements';
import { loadFleetAbsences } from '@features/shifts/assigning/unavailabilities';
import { ShiftDriver } from '@features/shifts/details/shift-driver';
import { AcknowledgementStatus, RefusalStatus } from '@features/shifts/driver-answers/answer-statuses';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { DriverDayDialog } from '@features/shifts/inline-editors/driver-day-dialog';
import { TractorSwapDialog } from '@features/shifts/inline-editors/tractor-swap-dialog';
import { whyUnable } from '@lib/hauling/who-can-work';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { awayDuring } from '@records/crews/unavailability-days';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface WhyMissingProps extends ShiftProps {
  resource: RecordOf<'user' | 'trailer' | 'tractor'>;
  absences: readonly Absence[];
}

/** Lets a trucker's dispatcher assign the driver, the trailer and the tractor of a working shift. */
export const AssignmentCard = observer(function AssignmentCard({ shift }: ShiftProps) {
  const [dialog, setDialog] = useState<'tractor' | 'driver day'>();
  const onClose = () => setDialog(undefined);
  const awaited = { tenderJobScheduleShiftId: shift.id, shift };

  const store = useService(Store);
  const { acceptedTruckerId: truckerId, startAt, endAt, hasEnded } = shift;
  const load = useComputedTask([truckerId, startAt, endAt, hasEnded] as const, function* () {
    return truckerId && !hasEnded ? yield* orIfRefused(loadFleetAbsences(store, truckerId, shift), []) : [];
  });
  useRefreshWhileShown(load);
  // A truck that was sold last month has worked the shift.
  const whyMissing = (resource: Maybe<WhyMissingProps['resource']>) =>
    !hasEnded && resource && <WhyMissing {...{ shift, resource }} absences={load.value ?? []} />;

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
            {whyMissing(shift.driver)}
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
          {shift.trailer && (
            <>
              {shift.trailer.number} {whyMissing(shift.trailer)}
            </>
          )}
        </CardRow>
        <CardRow
          label="Tractor"
          valueIfBlank="Unassigned"
          actions={
            // Until the shift has ended, its tractor follows from its trailer. So the dialog changes both.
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
          {shift.tractor && (
            <>
              {shift.tractor.number} {whyMissing(shift.tractor)}
            </>
          )}
        </CardRow>
      </Card>

      {dialog === 'tractor' && <TractorSwapDialog shift={shift} onClose={onClose} />}
      {dialog === 'driver day' && shift.truckerShiftSetId && (
        <DriverDayDialog driverDayId={shift.truckerShiftSetId} onClose={onClose} />
      )}
    </>
  );
});

/** Shows what has happened since the assignment: a driver calls in sick or is suspended, or a truck is out of service. */
const WhyMissing = observer(function WhyMissing({ shift, resource, absences }: WhyMissingProps) {
  const [absence] = absencesOf(resource.fullModelName, resource.id, absences);
  const away = absence && capitalize(awayDuring(shift, absence, zoneOf(shift)));
  const reason = whyUnable(resource) ?? (away && joinPresent([away, absence.description], ': '));

  return reason && <Badge tone="red">{reason}</Badge>;
});

const look = (what: string, isSet: boolean) =>
  isSet
    ? ({ size: 'sm', icon: 'edit', 'aria-label': `Change ${what}` } as const)
    : ({ size: 'sm', 'aria-label': `Choose ${what}` } as const);
