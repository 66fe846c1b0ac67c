import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { Fetch } from '@data/persistence/fetch';
import { isZone, type Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

/** Loads an organization's default time zone, for screens that need it before the organization's record is loaded. */
export class TimezoneFetcher extends Service {
  private readonly zones = new Map<string, Zone>();

  /** Remembers each zone. If an organization has none, the next call asks the server again. */
  readonly getTimeZoneForTask = task(this, function* (type: Maybe<string>, id: Maybe<string>): Flow<
    Zone | undefined
  > {
    if (!type || !id) return undefined;

    const key = `${type}#${id}`;
    const known = this.zones.get(key);
    if (known) return known;

    const zone = yield* this.use(Fetch).attribute(type, id, 'default-time-zone-id');
    if (!isZone(zone)) return undefined;

    this.zones.set(key, zone);
    return zone;
  });
}
