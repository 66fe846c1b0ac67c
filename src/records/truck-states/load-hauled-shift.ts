import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { zoneOf } from '@records/zones/zone-of';
import type { HauledShift } from './truck-cycles';

/** Loads the valid tickets of a working shift, with their materials. Returns undefined if the shift has no start or end. */
export function* loadHauledShift(
  shift: RecordOf<'tender-job-schedule-shift'>,
): Flow<HauledShift | undefined> {
  const tickets = (yield* shift.load('materialTransactions')).filter((ticket) => ticket.isCounted);
  yield* all(tickets.map((ticket) => ticket.load('materialType')));

  const { id, startAt, endAt } = shift;
  if (!startAt || !endAt) return undefined;

  return {
    id,
    endAt,
    timeZoneId: zoneOf(shift),
    impliedStartAt: shift.impliedStartAt ?? startAt,
    impliedEndAt: shift.impliedEndAt ?? endAt,
    tickets: tickets.flatMap(({ id: ticketId, transactionAt, materialType }) =>
      transactionAt ? { id: ticketId, transactionAt, materialType } : [],
    ),
  };
}
