import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { fewAtOnce } from '@data/loading/few-at-once';
import { Store } from '@data/store/store';
import { addMinutes } from '@lib/dates/instant';
import { chunk } from '@lib/lists/chunk';
import { uniq } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { LIVE_THRESHOLD_MINUTES } from '@records/user-locations/last-known';

const DRIVERS_PER_REQUEST = 5;
/** The client runs at most eight reads at once. This leaves two of them free for a page that the user opens meanwhile. */
const REQUESTS_AT_ONCE = 6;
const PAUSE_MS = 300;

export type Estimate = RecordOf<'user-location-estimate'>;

interface PositionRequest {
  driverIds: readonly string[];
  asOf: Date;
  /** Keeps the positions of all other drivers. */
  keepsOthers?: boolean;
}

/** The drivers' present positions. A driver whose phone has sent nothing for a while has no position. */
export class DriverPositions {
  @tracked accessor estimates: readonly Estimate[] = [];

  constructor(private readonly owner: Pick<Owner, 'app'>) {}

  of(driverId: Maybe<string>): Estimate | undefined {
    return this.estimates.find(({ userId }) => userId === driverId);
  }

  *load({ driverIds, asOf, keepsOthers }: PositionRequest): Flow {
    yield* sleep(PAUSE_MS);

    // The response has a row for every driver in the filter, even if these are more than the page limit.
    const responses = yield* fewAtOnce(
      chunk(uniq(driverIds), DRIVERS_PER_REQUEST).map(
        (ids) => () =>
          this.owner.app.use(Store).query('user-location-estimate', {
            filter: {
              user: ids.join(','),
              latest_event_at: addMinutes(asOf, 2).toISOString(),
              as_of: asOf.toISOString(),
              earliest_event_at: addMinutes(asOf, -LIVE_THRESHOLD_MINUTES).toISOString(),
            },
            include: 'user,user.last-device-diagnostic',
            meta: { user: 'is_transmitting_location' },
            page: { limit: 1 },
          }),
      ),
      REQUESTS_AT_ONCE,
    );
    const found: Estimate[] = responses.flat();

    const others = this.estimates.filter(({ userId }) => !driverIds.includes(userId ?? ''));
    this.estimates = keepsOthers ? [...others, ...found] : found;
  }
}
