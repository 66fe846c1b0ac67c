import type { App } from '@core/services/app';
import { QueryAll } from '@data/loading/query-all';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';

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
