import type { RecordOf } from '@core/store/record-types';
import { latest } from '@lib/dates/compare-dates';
import { formatNumber } from '@lib/numbers/format-number';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { MapLink } from '@ui/navigation/map-link';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { ShiftProps } from '../frame/shift';
import { isAcknowledged } from './driver-steps';

/** Shows the driver's reports on a working shift: the acknowledgement, the expected arrival and the check-in. */
export const ArrivalCard = observer(function ArrivalCard({
  shift,
  actions,
}: ShiftProps & { actions?: ReactNode }) {
  const formatDateTime = useFormatDateTime();
  const timeOf = (at: Date | null | undefined) => formatDateTime(at, 'ddd LT', { timeZone: zoneOf(shift) });

  const {
    expectedTimeOfArrival: estimate,
    readyToWorkServiceEvent: checkIn,
    workStartAtServiceEvent: workStart,
  } = shift;

  return (
    <Card title="Arrival" actions={actions}>
      <CardRow label="Acknowledged" valueIfBlank="Not yet">
        {isAcknowledged(shift) &&
          timeOf(latest(shift.currentDriverAssignmentAcknowledgements.map(({ createdAt }) => createdAt)))}
      </CardRow>
      {estimate && (
        <CardRow label="Expected arrival">
          <Noted note={estimate.note}>{estimate.unsure ? 'Not sure yet' : timeOf(estimate.expectedAt)}</Noted>
        </CardRow>
      )}
      <CardRow label="Check-in" valueIfBlank="Not yet">
        {checkIn && !checkIn.isNew && (
          <Noted note={checkIn.note}>
            <span>{timeOf(checkIn.occurredAt)}</span>
            {!checkIn.isOnTime && <Badge tone="orange">Late</Badge>}
            <CheckInDistance checkIn={checkIn} />
            <span className="text-ink-muted">{originOf(checkIn)}</span>
          </Noted>
        )}
      </CardRow>
      {workStart && <CardRow label="Work started">{timeOf(workStart.occurredAt)}</CardRow>}
    </Card>
  );
});

function Noted({ note, children }: { note: string | null | undefined; children: ReactNode }) {
  return (
    <>
      <span className="flex flex-wrap items-center gap-x-3 gap-y-1">{children}</span>
      {note && <span className="block wrap-anywhere text-ink-muted">{note}</span>}
    </>
  );
}

/** Says how the check-in came about, if the driver has not recorded it. */
function originOf(checkIn: RecordOf<'service-event'>): string | null {
  if (checkIn.viaGps) return "Recorded from the driver's position";
  if (checkIn.viaMaterialTransactionAcceptance) return 'Recorded with an accepted ticket';

  const name = !checkIn.isCreatedByDriver && checkIn.createdBy?.name;
  return name ? `Recorded by ${name}` : null;
}

const CheckInDistance = observer(function CheckInDistance({
  checkIn,
}: {
  checkIn: RecordOf<'service-event'>;
}) {
  const miles = checkIn.milesToStartSite || checkIn.computedMilesToStartSite;
  if (!miles) return null;

  return (
    <MapLink latitude={checkIn.occurredLatitude} longitude={checkIn.occurredLongitude}>
      {checkIn.isNearby
        ? 'At the start site'
        : `${formatNumber(miles, { format: '0,0.[0]' })} miles from the start site`}
    </MapLink>
  );
});
