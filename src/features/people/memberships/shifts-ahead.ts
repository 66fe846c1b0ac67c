import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf } from '@records/zones/zone-of';

/** Loads a driver's coming shifts, for one trucker or for all. If the driver leaves, somebody must take over these shifts. */
export function loadShiftsAhead(app: App, driverId: Maybe<string>, truckerId?: Maybe<string>) {
  return app.use(QueryAll).perform('tender-job-schedule-shift', {
    filter: {
      'seller-operations-contact': driverId,
      ...(truckerId && { trucker: truckerId }),
      cancelled: 'false',
      'related-tender-status': 'accepted',
      'shift-starts-after': app.use(Clock).now().toISOString(),
    },
    sort: 'start-at',
  });
}

/** Call this after a driver was suspended. Tells the user which coming shifts the driver still has. */
export function* tellOfShiftsAhead(driver: RecordOf<'user'>): Flow {
  const shifts = yield* orIfFailed(loadShiftsAhead(driver.app, driver.id), []);
  const [next] = shifts;
  if (!next) return;

  const day = driver.use(DateTimeFormatter).formatWhen(next.startAt, { timeZone: zoneOf(next) });
  driver
    .use(FlashMessages)
    .warning(
      `${driver.name ?? 'This person'} stays the driver of ${countOf(shifts.length, 'shift')} ahead, next on ${day}. Choose somebody else.`,
      { sticky: true },
    );
}
