import type { App } from '@core/services/app';
import { useApp } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { Fetch } from '@data/persistence/fetch';
import { resourcePath, Server } from '@data/server/server';
import { addMinutes } from '@lib/dates/instant';
import { LIVE_THRESHOLD_MINUTES } from '@records/user-locations/last-known';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';

/** Shows whether a user's phone is sending positions. Shows nothing until the server has responded. */
export const TransmissionIndicator = observer(function TransmissionIndicator({ userId }: { userId: string }) {
  const app = useApp();
  const { value } = useComputedTask(userId, (id) => loadTransmission(app, id));

  if (!value) return null;
  if (value.isTransmittingLocation)
    return (
      <Badge tone="green" hasDot>
        Transmitting location
      </Badge>
    );

  return <Badge hasDot>{value.hasDevice ? 'Not transmitting location' : 'No phone registered'}</Badge>;
});

function* loadTransmission(
  app: App,
  userId: string,
): Flow<{ isTransmittingLocation: boolean; hasDevice: boolean } | null> {
  // Waits a random moment. Otherwise a list of drivers would send all its requests at once.
  yield* sleep(100 + Math.random() * 1100);

  const now = app.use(Server).now();
  const { included: [user] = [] } = yield* app.use(Fetch).get(resourcePath('user-location-estimates'), {
    meta: { user: 'is_transmitting_location' },
    include: 'user',
    page: { limit: 1 },
    fields: { 'user-location-estimates': 'id', users: 'id,has-device' },
    filter: {
      user: userId,
      as_of: now.toISOString(),
      earliest_event_at: addMinutes(now, -LIVE_THRESHOLD_MINUTES).toISOString(),
    },
  });
  if (!user) return null;

  return {
    isTransmittingLocation: user.meta?.is_transmitting_location === true,
    hasDevice: user.attributes?.['has-device'] === true,
  };
}
