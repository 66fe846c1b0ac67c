import { Service } from '@core/services/service';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { resolved } from '@core/tasks/waits';
import { metersToMiles } from '@lib/units/distance';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { type AddressedSite, type LatLng, latLngOfSite } from '@platform/maps/geometry';
import { DirectionsServiceProxy } from './directions-service-proxy';
import type { DrivingRoute } from './read-directions';

export interface SiteDirections {
  route: DrivingRoute;
  /** In metres. */
  distance: number;
  /** In seconds for a car, without traffic. `truckDrivingMinutes` converts it for a truck. */
  drivingTime: number;
  loadedAt: Date;
}

type Site = Maybe<AddressedSite>;

/** Finds routes between sites. Each route is requested only once, also if several callers need it at the same time. */
export class DistanceCalculator extends Service {
  readonly #cachedResponses = new Map<string, Run<SiteDirections | null>>();

  /** Null if a site has no coordinates, or if there is no route. */
  getDirections(fromSite: Site, toSite: Site): Run<SiteDirections | null> {
    const origin = latLngOfSite(fromSite);
    const destination = latLngOfSite(toSite);
    if (!origin || !destination) return resolved(null);

    const key = JSON.stringify([origin, destination]);
    const shared =
      this.#cachedResponses.get(key) ??
      unlinked(() => spawn(this, () => this.load(key, origin, destination)));
    this.#cachedResponses.set(key, shared);

    // Each caller gets a run of its own. Cancelling it does not cancel the shared request.
    return spawn(this, () => shared);
  }

  getMiles(fromSite: Site, toSite: Site): Run<number | null> {
    return spawn(this, function* () {
      return metersToMiles((yield* this.getDirections(fromSite, toSite))?.distance);
    });
  }

  /** In minutes for a car, not rounded. */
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
