import type { ErrorObject } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { addDays, type Day, dayOf, endOfDay } from '@lib/dates/day';
import { inZone } from '@lib/dates/instant';
import { readersZone, type Zone } from '@lib/dates/zone';
import { formatJobName } from '@lib/labels/job-labels';
import { uniq, uniqBy } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { TimeCard } from '@records/time-cards/time-card';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { isUnderWay } from './under-way';

/** The page stays open all day, and the office may send a card back at any time. */
const REFRESH = { every: 5 * 60_000 };

const INCLUDES = [
  'accepted-trucker',
  'accepted-trucker.broker',
  'job-schedule-shift',
  'job-schedule-shift.customer',
  'job-schedule-shift.job',
  'job-schedule-shift.job.job-production-plan',
  'job-schedule-shift.job.job-site',
];

/** From two weeks ago to the end of yesterday. */
function periodOf(now: Date, zone: Zone) {
  return {
    'shift-starts-before': inZone(endOfDay(addDays(dayOf(now, zone), -1), zone), zone).toISO(),
    'end-at-min': inZone(now, zone).minus({ weeks: 2 }).toISO(),
  };
}

/** Whether the driver still has to submit the card. Some cards are submitted by the server at a set time. */
const waitsForDriver = ({ status, submitAt }: TimeCard, now: Date) =>
  status === 'rejected' || (status === 'editing' && !(submitAt && submitAt > now));

/** The driver's shifts that lack a card, and the cards that still have to be submitted. */
class UnbilledWork extends ViewState<{ driverId: string | null }> {
  private readonly clock = this.use(Clock);
  private get zone(): Zone {
    return readersZone(this.clock);
  }

  readonly shifts = computedTask(
    this,
    () => this.props.driverId,
    (driverId) =>
      this.use(QueryAll).perform('tender-job-schedule-shift', {
        filter: {
          cancelled: false,
          'related-tender-status': 'accepted',
          'on-time-card': false,
          'tender-type': 'BrokerTender',
          ...periodOf(this.clock.now(), this.zone),
          'expects-time-cards': true,
          'seller-operations-contact': driverId,
          'is-managed': true,
        },
        include: INCLUDES,
        sort: '-start-at',
      }),
  );

  /**
   * The time cards of the last year that the driver has yet to submit. Nobody pays for older ones. If the server refuses this
   * query, only the shifts without a time card are listed.
   */
  readonly cards = computedTask(
    this,
    () => this.props.driverId,
    (driver) => {
      const today = dayOf(this.clock.now(), this.zone);
      const load = this.use(QueryAll).perform('time-card', {
        filter: {
          driver,
          status: 'editing,rejected',
          'shift-date-min': addDays(today, -365),
          'shift-date-max': addDays(today, -1),
        },
        include: ['tender-job-schedule-shift', ...INCLUDES.map((key) => `tender-job-schedule-shift.${key}`)],
        sort: '-start-at',
      });
      return orIfRefused(load, []);
    },
  );

  /**
   * Has their tickets, and the time sheets of their days. The office often rejects these on the day after, when the driver's page
   * shows another day.
   */
  readonly shiftsWithTickets = computedTask(
    this,
    () => this.props.driverId,
    (driverId) => {
      const load = this.use(QueryAll).perform('driver-day.active.tender-job-schedule-shift', {
        filter: { ...periodOf(this.clock.now(), this.zone), 'seller-operations-contact': driverId },
        include: 'material-transactions,trucker-shift-set.time-sheet,trucker-shift-set.trucker',
      });
      return orIfRefused(load, []);
    },
  );

  private get parts() {
    return [this.shifts, this.cards, this.shiftsWithTickets];
  }

  get errors(): readonly ErrorObject[] {
    return this.parts.flatMap(({ errors }) => errors);
  }

  readonly retry = (): void => {
    for (const part of this.parts) part.retry();
  };
}

/**
 * Lists recent shifts without a time card, and the cards, tickets and time sheets that the driver has to submit or correct. Nobody pays
 * for those. Each row opens its day. A night shift that is still going on needs no card yet.
 */
export const ShiftsWithoutTimeCards = observer(function ShiftsWithoutTimeCards({
  onShowDay,
}: {
  onShowDay: (day: Day) => void;
}) {
  const clock = useService(Clock);
  const work = useViewState(UnbilledWork, { driverId: useService(SessionUser).userId });
  useRefreshWhileShown(work.shifts, REFRESH);
  useRefreshWhileShown(work.cards, REFRESH);
  useRefreshWhileShown(work.shiftsWithTickets, REFRESH);

  const { value: shifts = [] } = work.shifts;
  const { value: cards = [] } = work.cards;
  const missing = shifts.filter(
    (shift) =>
      !shift.isExpectingTimeCardPreApproval &&
      !shift.idsOf('timeCards').some(Boolean) &&
      !isUnderWay(shift, clock.now()),
  );
  // Includes cards that were made since the shifts were loaded.
  const unsent = uniq([...shifts.flatMap(({ timeCards }) => timeCards), ...cards]).filter(
    (card) => !card.isNew && !card.isDeleted && waitsForDriver(card, clock.now()),
  );
  const { value: shiftsWithTickets = [] } = work.shiftsWithTickets;
  const tickets = shiftsWithTickets.flatMap(({ startAt, materialTransactions }) =>
    materialTransactions
      .filter((ticket) => isListed(ticket) && ticket.waitsForDriver)
      .map((ticket) => ({ ticket, startAt })),
  );

  // If the trucker's office enters the time sheets, the driver's day does not show them.
  const rejectedDays = uniqBy(
    shiftsWithTickets.filter(
      ({ truckerShiftSet: day }) =>
        day?.timeSheet?.status === 'rejected' && day.trucker?.isExpectingTruckerShiftSetTimeSheets,
    ),
    'truckerShiftSetId',
  );

  if (missing.length + unsent.length + tickets.length + rejectedDays.length === 0)
    return (
      <ServerErrors
        heading="Missing time cards and tickets could not be checked"
        errors={work.errors}
        onRetry={work.retry}
      />
    );

  return (
    <Card>
      {missing.length > 0 && (
        <Reminder
          title={`${countOf(missing.length, 'shift')} without a time card`}
          label="Shifts without a time card"
        >
          {missing.map((shift) => (
            <ShiftItem key={shift.id} shift={shift} onShowDay={onShowDay} />
          ))}
        </Reminder>
      )}
      {unsent.length > 0 && (
        <Reminder title={`${countOf(unsent.length, 'time card')} to submit`} label="Time cards to submit">
          {unsent.map(({ id, status, tenderJobScheduleShift: shift }) => (
            <ShiftItem key={id} shift={shift} fact={describe(status)} onShowDay={onShowDay} />
          ))}
        </Reminder>
      )}
      {tickets.length > 0 && (
        <Reminder title={`${countOf(tickets.length, 'ticket')} to submit`} label="Tickets to submit">
          {tickets.map(({ ticket, startAt }) => (
            <DayItem
              key={ticket.id}
              title={ticket.ticketNumber ?? 'No number'}
              fact={describe(ticket.status)}
              startAt={startAt}
              zone={zoneOf(ticket)}
              onShowDay={onShowDay}
            />
          ))}
        </Reminder>
      )}
      {rejectedDays.length > 0 && (
        <Reminder
          title={`${countOf(rejectedDays.length, 'time sheet')} to submit`}
          label="Time sheets to submit"
        >
          {rejectedDays.map((shift) => (
            <DayItem
              key={shift.id}
              title="Time Sheet"
              fact={describe('rejected')}
              startAt={shift.startAt}
              zone={zoneOf(shift)}
              onShowDay={onShowDay}
            />
          ))}
        </Reminder>
      )}
    </Card>
  );
});

const describe = (status: Maybe<string>) => (status === 'rejected' ? 'Rejected' : 'Not submitted');

function Reminder({ title, label, children }: { title: string; label: string; children: ReactNode }) {
  return (
    <CardSection title={title} sectionName={label} tone="orange">
      <List aria-label={label}>{children}</List>
    </CardSection>
  );
}

interface ItemProps {
  fact?: string;
  onShowDay: (day: Day) => void;
}

const ShiftItem = observer(function ShiftItem({
  shift,
  ...props
}: ItemProps & { shift: Maybe<RecordOf<'tender-job-schedule-shift'>> }) {
  if (!shift) return null;

  const { startAt, jobProductionPlan, customer } = shift;

  return (
    <DayItem
      {...props}
      title={formatJobName(jobProductionPlan)}
      startAt={startAt}
      zone={zoneOf(shift)}
      company={customer?.companyName}
    />
  );
});

interface DayItemProps extends ItemProps {
  title: string;
  startAt: Maybe<Date>;
  zone: Zone;
  company?: Maybe<string>;
}

const DayItem = observer(function DayItem({ title, fact, startAt, zone, company, onShowDay }: DayItemProps) {
  const formatWhen = useFormatWhen();

  return (
    <ListItem
      title={title}
      subtitle={<Facts of={[fact, formatWhen(startAt, { timeZone: zone }), company]} />}
      actions={startAt && <Btn onClick={() => onShowDay(dayOf(startAt, zone))}>Open Day</Btn>}
    />
  );
});
