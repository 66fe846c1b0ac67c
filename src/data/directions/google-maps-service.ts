import { Service } from '@core/services/service';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { fromPromise, sleep } from '@core/tasks/waits';
import { truckDrivingMinutes } from '@lib/units/distance';
import { latLngOf, type Point } from '@platform/maps/geometry';
import { Maps } from '@platform/maps/maps';
import { DirectionsServiceProxy } from './directions-service-proxy';
import type { RouteLeg } from './read-directions';

/** Each lookup costs money, and the view that needs it may be closed a moment later. */
const REVERSE_GEOCODE_DELAY = 2000;

/** Asks for driving times, distances and addresses. `DistanceCalculator` also remembers its results. */
export class GoogleMapsService extends Service {
  /** Returns whole minutes for a truck, or 0 if there is no route. */
  getDrivingTime(from: Point, to: Point): Run<number> {
    return spawn(this, function* () {
      const leg = yield* this.legBetween(from, to);
      return truckDrivingMinutes(leg?.secondsInTraffic ?? leg?.seconds ?? 0);
    });
  }

  /** Returns metres, or null if there is no route. */
  getDistance(from: Point, to: Point): Run<number | null> {
    return spawn(this, function* () {
      return (yield* this.legBetween(from, to))?.meters ?? null;
    });
  }

  /** Returns the address at a point, or null if there is none. */
  getReverseGeocode(point: Point): Run<string | null> {
    return spawn(this, function* () {
      const location = latLngOf(point);
      if (!location) return null;

      yield* sleep(REVERSE_GEOCODE_DELAY);
      const [place] = yield* fromPromise(() => this.use(Maps).geocode({ location }));
      return place?.formattedAddress ?? null;
    });
  }

  private *legBetween(from: Point, to: Point): Flow<RouteLeg | undefined> {
    const origin = latLngOf(from);
    const destination = latLngOf(to);
    if (!origin || !destination) return undefined;

    const { routes } = yield* this.use(DirectionsServiceProxy).route({ origin, destination });
    return routes[0]?.legs[0];
  }
}
