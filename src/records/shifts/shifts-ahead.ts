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

interface Holder {
  driverId?: Maybe<string>;
  truckerId?: Maybe<string>;
}

/** Loads the coming shifts of a driver, of a trucker, or of a driver for one trucker. If they leave, somebody must take over. */
export function loadShiftsAhead(app: App, { driverId, truckerId }: Holder) {
  return app.use(QueryAll).perform('tender-job-schedule-shift', {
    filter: {
      'seller-operations-contact': driverId,
      trucker: truckerId,
      cancelled: 'false',
      'related-tender-status': 'accepted',
      'shift-starts-after': app.use(Clock).now().toISOString(),
    },
    sort: 'start-at',
  });
}

/** Call this after a driver was suspended, or a trucker made inactive. Tells the user which coming shifts they still have. */
export function* tellOfShiftsAhead(holder: RecordOf<'user' | 'trucker'>): Flow {
  const isDriver = holder.isA('user');
  const ids = isDriver ? { driverId: holder.id } : { truckerId: holder.id };
  const shifts = yield* orIfFailed(loadShiftsAhead(holder.app, ids), []);
  const [next] = shifts;
  if (!next) return;

  const name = isDriver ? holder.name : holder.companyName;
  const day = holder.use(DateTimeFormatter).formatWhen(next.startAt, { timeZone: zoneOf(next) });
  holder
    .use(FlashMessages)
    .warning(
      `${name ?? 'This driver'} still has ${countOf(shifts.length, 'shift')} ahead, next on ${day}. Somebody else must take over.`,
      { sticky: true },
    );
}
