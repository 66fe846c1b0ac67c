import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf } from '@records/zones/zone-of';
import type { CrewRow } from '../rows/row-rules';

/** Returns the plans and absences that keep a person or machine from working at that time. */
export function* describeBookings(crew: CrewRow, start: Date, end: Date): Flow<string[]> {
  const isLaborer = crew.crewType === 'labor';
  const name = crew.nickname ?? 'This resource';

  const held = yield* crew.use(QueryAll).perform(`crew-assignment-only.${crew.crewType}-requirement`, {
    filter: {
      resource: `${isLaborer ? 'Laborer' : 'Equipment'}|${crew.id}`,
      start_at_effective_max: end.toISOString(),
      end_at_effective_min: start.toISOString(),
    },
    include: 'job-production-plan,resource,resource-classification',
  });
  const bookings = held.filter(
    ({ startAtEffective: from, endAtEffective: until }) => from && until && from < end && until > start,
  );
  if (bookings.length === 0) return [`${name} is not available at that time`];

  return bookings.map((booking) => {
    const place = { timeZone: zoneOf(booking), asEntered: true };
    const until = booking.use(DateTimeFormatter).formatEnd(start, booking.endAtEffective, place);
    return `${name} is on ${booking.jobProductionPlan?.label ?? 'another plan'} until ${until}`;
  });
}
