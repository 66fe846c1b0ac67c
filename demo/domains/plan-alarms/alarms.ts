import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { minutesBetween } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { materialSiteStartOf, zoneOf } from '../plans/plan-times';
import { minutesOf, segmentsOf } from '../plans/segments';
import { tonsOfTickets } from '../tickets/tickets';

const PLAN = 'job-production-plan';

function counts(alarm: Row, haul: Row): boolean {
  const material = alarm.text('base-material-type-fully-qualified-name');

  return !material || haul.one('material-type')?.text('base-qualified-name') === material;
}

/** Returns when the plan's segments should reach the alarm's tons. */
function plannedAtOf(alarm: Row): string | null {
  const plan = alarm.one(PLAN);
  const start = plan && materialSiteStartOf(plan);
  if (!plan || !start) return null;

  let [missing, minutes] = [alarm.number('tons'), 0];

  for (const segment of segmentsOf(plan)) {
    const tons = counts(alarm, segment) ? segment.number('quantity') : 0;
    if (tons >= missing)
      return plan.db.calendar.minutesAfter(minutes + (minutesOf(segment) * missing) / tons, start);

    missing -= tons;
    minutes += minutesOf(segment);
  }

  return null;
}

/** Returns the time of the ticket that reached the alarm's tons. */
function fulfilledAtOf(alarm: Row): string | null {
  const tickets = alarm.many(`${PLAN}.material-transactions`).filter((ticket) => counts(alarm, ticket));

  let missing = alarm.number('tons');

  for (const ticket of sortBy(tickets, (each) => each.text('transaction-at'))) {
    missing -= tonsOfTickets([ticket]);
    if (missing <= 0) return ticket.text('transaction-at');
  }

  return null;
}

export const alarms = resource('job-production-plan-alarms', {
  required: [PLAN, 'tons'],
  dependents: ['job-production-plan-alarm-subscribers'],
  computed: {
    'planned-at': plannedAtOf,
    'fulfilled-at': fulfilledAtOf,
    'fulfilled-transaction-at': fulfilledAtOf,
    'plan-variance-minutes'(alarm) {
      const [planned, fulfilled] = [plannedAtOf(alarm), fulfilledAtOf(alarm)];
      return planned && fulfilled ? Math.round(minutesBetween(planned, fulfilled)) : null;
    },
    'good-enough-time-zone-id': (alarm) => alarm.many(PLAN).map(zoneOf)[0],
    'can-update': (alarm) => !fulfilledAtOf(alarm),
    'can-destroy': () => true,
  },
});

export const alarmSubscribers = resource('job-production-plan-alarm-subscribers', {
  required: ['job-production-plan-alarm', 'subscriber'],
});

export const alarmsOfPlans = resource('job-production-plans', { dependents: ['job-production-plan-alarms'] });
