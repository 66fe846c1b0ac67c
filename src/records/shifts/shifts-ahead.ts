import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { latest } from '@lib/dates/compare-dates';
import { capitalize } from '@lib/text/casing';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf } from '@records/zones/zone-of';

interface Absence {
  readonly startAt: Maybe<Date>;
  readonly endAt: Maybe<Date>;
}

/**
 * Loads the coming shifts that match a filter, such as those of a driver. If the driver leaves, somebody must take over. With an `absence`,
 * it loads the shifts during that time, and also one that has begun.
 */
export function loadShiftsAhead(
  app: App,
  filter: Readonly<Record<string, Maybe<string>>>,
  absence?: Absence,
) {
  const now = app.use(Clock).now();
  const time = absence
    ? {
        'end-at-min': latest([absence.startAt, now])?.toISOString(),
        'shift-starts-before': absence.endAt?.toISOString(),
      }
    : { 'shift-starts-after': now.toISOString() };

  return app.use(QueryAll).perform('tender-job-schedule-shift', {
    filter: { ...filter, cancelled: 'false', 'related-tender-status': 'accepted', ...time },
    sort: 'start-at',
  });
}

/**
 * Call this after a driver was suspended, or a trucker made inactive. Tells the user which coming shifts they still have. If a driver or a
 * truck is away for some time, pass that as `absence`.
 */
export function* tellOfShiftsAhead(
  holder: RecordOf<'user' | 'trucker' | 'trailer' | 'tractor'>,
  absence?: Absence,
): Flow {
  const isDriver = holder.isA('user');
  const filter = { [isDriver ? 'seller-operations-contact' : holder.fullModelName]: holder.id };
  const shifts = yield* orIfFailed(loadShiftsAhead(holder.app, filter, absence), []);
  const [next] = shifts;
  if (!next) return;

  const name =
    'number' in holder
      ? `${capitalize(holder.fullModelName)} ${holder.number ?? ''}`
      : isDriver
        ? holder.name
        : holder.companyName;
  const count = `${countOf(shifts.length, 'shift')} ${absence ? 'at that time, from' : 'ahead, next on'}`;
  const day = holder.use(DateTimeFormatter).formatWhen(next.startAt, { timeZone: zoneOf(next) });
  holder
    .use(FlashMessages)
    .warning(`${name ?? 'This driver'} still has ${count} ${day}. Find a replacement.`, { sticky: true });
}
