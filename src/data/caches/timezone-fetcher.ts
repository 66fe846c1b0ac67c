import { Service } from '@core/services/service';
import { wireTypeOf } from '@core/store/names';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import type { Maybe } from '@lib/values/presence';
import { resourcePath, Server } from '../server/server';

const ZONE_KEY = 'default-time-zone-id';

/** An organization's default zone, for screens that show or take times before its record is loaded. */
export class TimezoneFetcher extends Service {
  private readonly zones = new Map<string, string>();

  /** An organization without a zone is asked again the next time. */
  readonly getTimeZoneForTask = task(this, function* (type: Maybe<string>, id: Maybe<string>): Flow<
    string | undefined
  > {
    if (!type || !id) return undefined;

    const key = `${type}#${id}`;
    const known = this.zones.get(key);
    if (known) return known;

    const wireType = wireTypeOf(type);
    const request = { path: resourcePath(wireType, id), query: { fields: { [wireType]: ZONE_KEY } } };
    const { data } = yield* fromPromise((signal) => this.use(Server).document({ ...request, signal }));

    const zone = [data].flat()[0]?.attributes?.[ZONE_KEY];
    if (typeof zone !== 'string' || !zone) return undefined;

    this.zones.set(key, zone);
    return zone;
  });
}
