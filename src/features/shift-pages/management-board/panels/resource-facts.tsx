import { gradeColor } from '@lib/colors/status-colors';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { describeOnDay } from '@records/crews/unavailability-days';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import type { Release, ShiftTime } from '../fleet';
import type { FleetDriver, FleetTrailer } from '../records/shift-management';

const USUAL_COUNT = 3;

interface AvailabilityProps {
  kind: 'user' | 'trailer';
  id: string;
  /** The shift for which the user is choosing. */
  shift?: ShiftTime;
}

/** Shows when a driver or a trailer works on the board's day, or why it cannot, and a driver's grade. */
export const Availability = observer(function Availability(props: AvailabilityProps) {
  const { day, fleet, statistics } = useBoard();
  const formatDateTime = useFormatDateTime();
  const grade = props.kind === 'user' && statistics.getReportCardForDriver(props.id)?.grade;
  const {
    absences: [away],
    drafts,
    obstacle,
    shifts,
  } = fleet.engagementsOf(props.kind, props.id, props.shift);

  return (
    <span className="flex max-w-36 shrink-0 flex-wrap justify-end gap-1">
      {grade && (
        <Badge variant="soft" tone={gradeColor(grade)}>
          {grade}
        </Badge>
      )}
      {obstacle && <Badge tone="red">{obstacle}</Badge>}
      {away && <Badge tone="red">{away.isPartialUnavailability ? 'Partly away' : 'Away'}</Badge>}
      {shifts
        .filter(({ startOn }) => startOn !== day)
        .map((night) => (
          <Badge key={night.id} tone="yellow">
            {night.endAt
              ? `Until ${formatDateTime(night.endAt, 'LT', { timeZone: zoneOf(night) })}`
              : 'Night shift'}
          </Badge>
        ))}
      {fleet.shiftsOf(props.kind, props.id).map((shift) => (
        <Badge key={shift.id}>{formatDateTime(shift.startAt, 'LT', { timeZone: zoneOf(shift) })}</Badge>
      ))}
      {drafts.map((draft) => (
        <Badge key={draft.id}>Draft {formatDateTime(draft.startAt, 'LT', { timeZone: zoneOf(draft) })}</Badge>
      ))}
    </span>
  );
});

export const DriverFacts = observer(function DriverFacts({ driver }: { driver: FleetDriver }) {
  const { day, fleet, statistics: recent, props } = useBoard();
  const days = driver.totalDriverDays;
  const absence = fleet.resourceUnavailabilityForDay('user', driver.id);
  const usual = fleet.usualTrailers(driver).slice(0, USUAL_COUNT);

  const shiftCount = recent.recentShiftCount(driver.id);

  const statistics = [
    shiftCount > 0 && `${countOf(shiftCount, 'shift')} in a week`,
    days != null && countOf(days, 'driver day'),
    usual.length > 0 && `Pulls ${usual.map(({ number }) => number).join(', ')}`,
  ];

  return (
    <Facts
      of={[
        absence && describeOnDay(absence, day),
        driver.isNewDriver && 'New driver',
        ...(props.screen.isShowingDriverStats ? statistics : []),
      ].filter(Boolean)}
    />
  );
});

export const TrailerFacts = observer(function TrailerFacts({ trailer }: { trailer: FleetTrailer }) {
  const { day, fleet, props } = useBoard();
  const absence = fleet.resourceUnavailabilityForDay('trailer', trailer.id);
  const usual = props.screen.isShowingDriverStats ? fleet.usualDrivers(trailer).slice(0, USUAL_COUNT) : [];

  return (
    <Facts
      of={[
        trailer.trailerClassification?.name,
        trailer.parkingAddressFormatted,
        absence && describeOnDay(absence, day),
        usual.map(({ name }) => name).join(', '),
      ]}
    />
  );
});

export const ReleaseFacts = observer(function ReleaseFacts({ release }: { release: Release }) {
  const order = release.purchaseOrder;

  return <Facts of={[release.externalReleaseNumber, order?.materialType?.name, order?.materialSite?.name]} />;
});
