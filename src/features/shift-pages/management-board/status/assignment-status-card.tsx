import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { Store } from '@data/store/store';
import { fetchUnavailabilitiesOfDay } from '@features/shifts/assigning/unavailabilities';
import { RefusalStatus } from '@features/shifts/driver-answers/answer-statuses';
import { sortByDate } from '@lib/dates/compare-dates';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { countOf } from '@lib/text/pluralize';
import { useFormatInPlace, useFormatWhen } from '@platform/time/use-format-date-time';
import { describeOnDay } from '@records/crews/unavailability-days';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER } from '@session/navigation/perspectives';
import { AlertBox } from '@ui/alerts/alert-box';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { FoldButton } from '@ui/cards/fold-button';
import { Expandable } from '@ui/layout/expandable';
import { TextLink } from '@ui/navigation/text-link';
import { Loaded } from '@ui/states/loaded';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { AssignmentStatus, type StatusDay } from './assignment-status';

const NOTHING_TO_DO = {
  known: 'Nothing needs attention',
  pending: 'Checking for moved shifts…',
  failed: 'Nothing else needs attention',
};

interface Props {
  /** Without it, the card is about all truckers that the user may see, and names them by day. */
  truckerId?: string;
  /** The trucker's branch and name, on a page that is not the trucker's own. */
  branchId?: string;
  organizationName?: string;
  isExpanded: boolean;
  onToggle: (isExpanded: boolean) => void;
}

export const AssignmentStatusCard = observer(function AssignmentStatusCard(props: Props) {
  const { truckerId, branchId, organizationName, isExpanded, onToggle } = props;
  const status = useViewState(AssignmentStatus, { truckerId, isExpanded });

  return (
    <Card
      title="Assignment Status"
      subtitle={organizationName}
      actions={
        <>
          <FoldButton isOpen={isExpanded} label="Assignment status" onClick={() => onToggle(!isExpanded)} />
          {isExpanded && (
            <Btn
              variant="ghost"
              size="sm"
              icon="refresh"
              aria-label="Refresh status"
              isPending={status.load.isComputing}
              onClick={status.refresh}
            />
          )}
        </>
      }
    >
      {isExpanded && (
        <LoadedItems from={status.days} empty={{ title: NOTHING_TO_DO[status.moves], isCompact: true }}>
          {(days) => (
            <ul aria-label="Days that need attention" className="divide-y">
              {days.map((day) => (
                <DayStatus key={day.startOn} {...{ day, truckerId, branchId }} />
              ))}
            </ul>
          )}
        </LoadedItems>
      )}
      {isExpanded && status.moves === 'failed' && status.days.errors.length === 0 && (
        <AlertBox title="Moved shifts could not be checked" className="m-gutter" />
      )}
    </Card>
  );
});

const DayStatus = observer(function DayStatus({
  day,
  truckerId,
  branchId,
}: Pick<Props, 'truckerId' | 'branchId'> & { day: StatusDay }) {
  const formatInPlace = useFormatInPlace();
  const formatWhen = useFormatWhen();
  const { startOn, driverRefusals, offeredTenders, rejectedTenders, hasOverdueAcknowledgement } = day;
  const late = hasOverdueAcknowledgement ? ', some for over a day' : '';

  // The refusals load some seconds later. They are part of an existing label, so that no button moves just before a click.
  const refused = driverRefusals.length > 0 ? `, ${driverRefusals.length} refused` : '';

  const counts = [
    [
      day.unAssignedDriverShifts,
      (count: number) => `${count} without a driver${refused}`,
      refused ? 'red' : 'orange',
    ],
    [
      day.unAssignedDriverShifts.length > 0 ? [] : driverRefusals,
      (count: number) => `${count} refused`,
      'red',
    ],
    [day.unAssignedTrailerShifts, (count: number) => `${count} without a trailer`, 'orange'],
    [
      day.unAcknowledgedShifts,
      (count: number) => `${count} not acknowledged${late}`,
      late ? 'red' : 'yellow',
    ],
    [offeredTenders, (count: number) => countOf(count, 'open offer'), 'blue'],
    [rejectedTenders, (count: number) => countOf(count, 'rejected tender'), undefined],
  ] as const;

  const expandLabel = !refused ? 'Who is away' : truckerId ? 'Who refused, and who is away' : 'Who refused';
  const board = { to: `${TRUCKER}.shifts.management`, query: { date: startOn } } as const;
  const title = formatDay(startOn, 'ddd, MMM D');

  return (
    <li className="grid grid-cols-1 gap-x-4 gap-y-1.5 px-gutter py-3 sm:grid-cols-[7rem_minmax(0,1fr)]">
      <p className="font-medium">
        {truckerId ? (
          <TextLink {...board} params={branchId ? { branch_id: branchId, trucker_id: truckerId } : undefined}>
            {title}
          </TextLink>
        ) : (
          title
        )}
      </p>

      <div className="grid grid-cols-1 gap-1.5">
        {!truckerId && (
          <div className="flex flex-wrap gap-x-3 gap-y-1">
            {day.truckers.map(({ id, name, branchId: branch }) => (
              <TextLink key={id} {...board} params={{ branch_id: branch, trucker_id: id }}>
                {name}
              </TextLink>
            ))}
          </div>
        )}
        <div className="flex flex-wrap gap-1.5">
          {counts.map(
            ([{ length }, label, tone]) =>
              length > 0 && (
                <Badge key={label(length)} tone={tone}>
                  {label(length)}
                </Badge>
              ),
          )}
        </div>

        {day.duplicates.map((driverDay) => (
          <p key={driverDay.id} className="wrap-anywhere text-warning-ink">
            {driverDay.driver?.name ?? 'A driver'} is booked at{' '}
            {sortByDate(driverDay.standingShifts, 'startAt')
              .map(({ startAt }) => formatInPlace(startAt, 'h:mma', zoneOf(driverDay)))
              .join(' and ')}
          </p>
        ))}

        {day.moved.map((shifts) => {
          const [first] = shifts;
          const job = first.jobScheduleShift?.meta.job_production_plan_job_name;
          const [from, to] = [first.movedFrom, first.startAt].map((at) =>
            formatWhen(at, { timeZone: zoneOf(first) }),
          );

          return (
            <p key={first.id} className="wrap-anywhere text-warning-ink">
              {job ?? 'A job'}: {countOf(shifts.length, 'shift')} moved from {from} to {to}
            </p>
          );
        })}

        {day.bookedTwice.length > 0 && (
          <p className="wrap-anywhere text-warning-ink">
            On another shift at that time: {day.bookedTwice.join(', ')}
          </p>
        )}

        {(refused || (truckerId && day.unAssignedDriverShifts.length > 0)) && (
          <Expandable label={expandLabel}>
            {driverRefusals.map(({ id }) => (
              <RefusalStatus key={id} tenderJobScheduleShiftId={id} />
            ))}
            {truckerId && <ResourceUnavailabilities truckerId={truckerId} day={startOn} />}
          </Expandable>
        )}
      </div>
    </li>
  );
});

const ResourceUnavailabilities = observer(function ResourceUnavailabilities(props: {
  truckerId: string;
  day: Day;
}) {
  const store = useService(Store);
  const load = useComputedTask([props.truckerId, props.day] as const, ([truckerId, day]) =>
    fetchUnavailabilitiesOfDay(store, truckerId, day),
  );

  return (
    <Loaded from={load}>
      {(entries) =>
        entries.length === 0 ? (
          <p className="text-ink-muted">Every driver and vehicle is available.</p>
        ) : (
          entries.map((period) => (
            <p key={period.id} className="wrap-anywhere">
              {period.resource?.isA('trailer') || period.resource?.isA('tractor')
                ? period.resource.number
                : period.resource?.isA('user') && period.resource.name}{' '}
              <span className="text-ink-muted">{describeOnDay(period, props.day)}</span>
            </p>
          ))
        )
      }
    </Loaded>
  );
});
