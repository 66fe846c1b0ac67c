import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { AlsoWaiting } from '@features/record-controls/also-waiting/also-waiting';
import { FeedbackItem } from '@features/shifts/feedback/feedback-item';
import { CloseOuts } from '@features/time-cards/approvals/dashboard/close-out-lists';
import { sortByDate } from '@lib/dates/compare-dates';
import { addDays } from '@lib/dates/day';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { TRUCKER } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { useNow } from '@ui/motion/use-now';
import { TextLink } from '@ui/navigation/text-link';
import { Loaded } from '@ui/states/loaded';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { ownerFilter } from '../boards/board-owner';

const UPCOMING_COUNT = 10;
const TIME_CARD_DAYS_BACK = 3;

const TIME_CARD_STATES = [
  [null, 'No time card', 'orange'],
  ['rejected', 'Rejected', 'red'],
  ['editing', 'Editing', undefined],
  ['submitted', 'Submitted', undefined],
  ['approved', 'Approved', undefined],
] as const;

interface Props {
  truckerId: string;
}

/** Leads to the trucker's shifts of these days and time cards. Replaces what the user chose there before. */
function shiftsWith(filters: Record<string, string>) {
  const others = {
    'time-card-status': null,
    'with-time-card': null,
    'start-date': null,
    'end-date': null,
    'relative-start-time': null,
  };

  return { to: `${TRUCKER}.shifts`, query: { ...others, ...filters } } as const;
}

export const RecentFeedback = observer(function RecentFeedback({ truckerId }: Props) {
  const store = useService(Store);
  const load = useComputedTask(truckerId, (trucker) =>
    store.query('shift-feedback', {
      sort: '-created-at',
      filter: { trucker },
      include: [
        'trucker',
        'tender-job-schedule-shift',
        'tender-job-schedule-shift.accepted-trucker',
        'tender-job-schedule-shift.seller-operations-contact',
        'reason',
        'tender-job-schedule-shift.trailer',
        'created-by',
      ],
      page: { limit: 5 },
    }),
  );
  useRefreshWhileShown(load);

  return (
    <LoadedList from={load} empty={{ title: 'No feedback yet', isCompact: true }}>
      {(feedback) => (
        <FeedbackItem
          feedback={feedback}
          namesShift
          link={{
            to: `${TRUCKER}.shifts.show`,
            params: { shift_id: feedback.tenderJobScheduleShiftId ?? '' },
          }}
        />
      )}
    </LoadedList>
  );
});

/** Lists a trucker's next ten shifts. */
export const UpcomingShifts = observer(function UpcomingShifts({ truckerId }: Props) {
  const queryAll = useService(QueryAll);
  const clock = useService(Clock);
  const formatWhen = useFormatWhen();
  const now = useNow();

  const load = useComputedTask(truckerId, (trucker) =>
    queryAll.perform('tender-job-schedule-shift', {
      sort: '-start-at,-updated_at',
      filter: {
        trucker,
        cancelled: false,
        'related-tender-status': 'accepted',
        'shift-starts-after': clock.now().toISOString(),
      },
      include: [
        'job-schedule-shift',
        'job-schedule-shift.job',
        'job-schedule-shift.job.job-site',
        'job-schedule-shift.job.customer',
        'tender',
        'accepted-trucker',
        'tender.buyer',
        'tender.seller',
        'trailer',
        'tractor',
      ],
    }),
  );
  useRefreshWhileShown(load);

  const upcoming = sortByDate(
    (load.value ?? []).filter(({ cancelledAt, startAt }) => !cancelledAt && startAt && startAt >= now),
    'startAt',
  );

  return (
    <LoadedList
      from={load}
      items={upcoming.slice(0, UPCOMING_COUNT)}
      empty={{ title: 'No upcoming shifts', isCompact: true }}
    >
      {(shift) => (
        <ListItem
          link={{ to: `${TRUCKER}.shifts.show`, params: { shift_id: shift.id } }}
          title={formatWhen(shift.startAt, { timeZone: zoneOf(shift) })}
          subtitle={<Facts of={[shift.job?.customer?.companyName, shift.job?.jobSite?.name]} />}
          aside={shift.trailer && <Badge icon="trailer">{shift.trailer.number}</Badge>}
        />
      )}
    </LoadedList>
  );
});

export const TimeCardStatus = observer(function TimeCardStatus({ truckerId }: Props) {
  const queryAll = useService(QueryAll);
  const now = useNow();
  const endOn = useService(NavHierarchy).today;
  const startOn = addDays(endOn, -TIME_CARD_DAYS_BACK);

  const load = useComputedTask([truckerId, startOn, endOn] as const, ([organizationId, first, last]) =>
    queryAll.perform('trucker-dashboard.job-schedule-shift', {
      filter: {
        'on-accepted-broker-tender': true,
        'start-date-min': first,
        'start-date-max': last,
        ...ownerFilter({ organizationModelName: 'trucker', organizationId }),
      },
      include: 'accepted-broker-tender-job-schedule-shift',
      meta: { job_schedule_shift: 'time_card_status' },
    }),
  );
  useRefreshWhileShown(load);

  return (
    <Loaded from={load}>
      {(shifts) => (
        <CardCells>
          {TIME_CARD_STATES.map(([status, label, tone]) => {
            const { length } = shifts.filter(
              ({ timeCardStatus, needsTimeCard, startAt }) =>
                timeCardStatus === status && (status || needsTimeCard) && startAt && startAt < now,
            );

            const link = shiftsWith({
              ...(status ? { 'time-card-status': status } : { 'with-time-card': 'false' }),
              'start-date': startOn,
              'end-date': endOn,
              'relative-start-time': 'past',
            });

            return (
              <CardCell key={label} label={label} tone={length > 0 ? tone : undefined}>
                {length > 0 ? (
                  <TextLink
                    {...link}
                    className="touch:after:absolute touch:after:-inset-3 [&[href]]:text-inherit"
                  >
                    {length}
                  </TextLink>
                ) : (
                  length
                )}
              </CardCell>
            );
          })}
        </CardCells>
      )}
    </Loaded>
  );
});

const UNSENT = [
  ['rejected', 'earlier rejected time card'],
  ['editing', 'earlier unsubmitted time card'],
] as const;

/** Lists earlier time cards that the trucker still has to enter, correct or submit. Until then nobody pays for that work. */
export const EarlierUnsentCards = observer(function EarlierUnsentCards({ truckerId }: Props) {
  const navigate = useNavigate();
  const firstDay = addDays(useService(NavHierarchy).today, -TIME_CARD_DAYS_BACK);
  const zone = readersZone(useService(Clock));
  const closeOut = useService(CloseOuts).for({ organizationModelName: 'trucker', organizationId: truckerId });

  function showShifts(filters: Record<string, string>) {
    const { to, query } = shiftsWith(filters);
    navigate(to, { query });
  }

  return (
    <>
      <AlsoWaiting
        noun="earlier missing time card"
        of={['tender-job-schedule-shifts', 'start-at']}
        filter={closeOut.shiftsBefore(firstDay)}
        zone={zone}
        onShow={(earliestDay) =>
          showShifts({
            'with-time-card': 'false',
            'start-date': earliestDay,
            'end-date': addDays(firstDay, -1),
          })
        }
      />
      {UNSENT.map(([status, noun]) => (
        <AlsoWaiting
          key={status}
          noun={noun}
          of={['time-cards', 'start-at']}
          filter={{ trucker: truckerId, status }}
          firstDay={firstDay}
          zone={zone}
          onShow={() => showShifts({ 'time-card-status': status })}
        />
      ))}
    </>
  );
});
