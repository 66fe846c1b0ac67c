import { Service } from '@core/services/service';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { resolved } from '@core/tasks/waits';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { type AddressedSite, type LatLng, latLngOfSite } from '@platform/maps/geometry';
import { DirectionsServiceProxy } from './directions-service-proxy';
import type { DrivingRoute } from './read-directions';

export interface SiteDirections {
  route: DrivingRoute;
  /** Metres. */
  distance: number;
  /** A car's seconds, without traffic: `truckDrivingMinutes` makes a truck's of them. */
  drivingTime: number;
  loadedAt: Date;
}

type Site = Maybe<AddressedSite>;

/** Routes between sites. One that was found is never asked for again, and askers of one pair share a request. */
export class DistanceCalculator extends Service {
  readonly #cachedResponses = new Map<string, Run<SiteDirections | null>>();

  /** Null when a site has no coordinates or there is no route. */
  getDirections(fromSite: Site, toSite: Site): Run<SiteDirections | null> {
    const origin = latLngOfSite(fromSite);
    const destination = latLngOfSite(toSite);
    if (!origin || !destination) return resolved(null);

    const key = JSON.stringify([origin, destination]);
    const shared =
      this.#cachedResponses.get(key) ??
      unlinked(() => spawn(this, () => this.load(key, origin, destination)));
    this.#cachedResponses.set(key, shared);

    // A run of the asker's own, so that cancelling it leaves the others their result.
    return spawn(this, () => shared);
  }

  /** A car's minutes, not rounded. */
  getDrivingMinutes(fromSite: Site, toSite: Site): Run<number | null> {
    return spawn(this, function* () {
      const directions = yield* this.getDirections(fromSite, toSite);
      return directions && directions.drivingTime / 60;
    });
  }

  private *load(key: string, origin: LatLng, destination: LatLng): Flow<SiteDirections | null> {
    const [route] = (yield* this.use(DirectionsServiceProxy).route({ origin, destination })).routes;
    const { meters = null, seconds = null } = route?.legs[0] ?? {};

    if (route && meters !== null && seconds !== null) {
      return { route, distance: meters, drivingTime: seconds, loadedAt: this.use(Clock).now() };
    }

    this.#cachedResponses.delete(key);
    return null;
  }
}
