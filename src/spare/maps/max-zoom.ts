import { Service } from '@core/services/service';
import { task } from '@core/tasks/task';
import { fromPromise, sleep } from '@core/tasks/waits';
import type { LatLng } from '@platform/maps/geometry';
import { Maps } from '@platform/maps/maps';

/** Each lookup costs money, and the view that asks may close in a moment. So wait before asking. */
const DELAY_MS = 500;

export class MaxZoom extends Service {
  /** The closest zoom level that has imagery at a point. */
  readonly getMaxZoomLevelTask = task(this, { policy: 'restartable' }, function* (point: LatLng) {
    yield* sleep(DELAY_MS);
    return yield* fromPromise(() => this.use(Maps).getMaxZoom(point));
  });
}
