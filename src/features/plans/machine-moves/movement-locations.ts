import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { isListed } from '@data/loading/record-list';
import { Masking } from '@data/masking/masking';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import {
  type AddressedSite,
  latLngOf,
  latLngOfSite,
  milesBetween,
  type Point,
} from '@platform/maps/geometry';

type MovementLocation = RecordOf<'equipment-movement-requirement-location'>;
type PlanNeed = RecordOf<'equipment-requirement'>;

const TYPE = 'equipment-movement-requirement-location';
const SAME_PLACE_RADIUS = 0.1;

const textOf = (value: Point['latitude']) => (value == null ? null : String(value));
const isAt = (location: MovementLocation, point: Point) =>
  location.latitude === textOf(point.latitude) && location.longitude === textOf(point.longitude);

/** Returns true if this is the site's own place, and not a spot that somebody has chosen near it. */
export function isAtSite(location: Maybe<Point>, site: Maybe<AddressedSite>): boolean {
  const [place, pin] = [latLngOf(location), latLngOfSite(site)];

  return !!place && !!pin && milesBetween(place, pin) <= SAME_PLACE_RADIUS;
}

/** Finds a branch's saved location for a place of any kind. If there is none, it makes one. */
export class MovementLocations {
  private readonly store: Store;

  constructor(
    app: App,
    private readonly brokerId: string,
  ) {
    this.store = app.use(Store);
  }

  get held(): MovementLocation[] {
    return this.store
      .peekAll(TYPE)
      .filter((location) => isListed(location) && location.brokerId === this.brokerId);
  }

  query(filter: Record<string, Maybe<string>>, sort?: string): Run<MovementLocation[]> {
    return this.store.query(TYPE, { filter: { ...filter, broker: this.brokerId }, include: 'broker', sort });
  }

  create(name: Maybe<string>, { latitude, longitude }: Point): Run<MovementLocation> {
    return saveValues(
      this.store.create(TYPE, { brokerId: this.brokerId }),
      { name, latitude: textOf(latitude), longitude: textOf(longitude) },
      { include: 'broker' },
    );
  }

  *ofJobSite({ name, addressLatitude, addressLongitude }: RecordOf<'job-site'>): Flow<MovementLocation> {
    return yield* this.near(name, { latitude: addressLatitude, longitude: addressLongitude });
  }

  /** Returns where the plan wants its machine dropped: often a staging place, miles from the address of the job site. */
  *ofNeed(need: PlanNeed): Flow<MovementLocation | null> {
    const { inboundLatitude: latitude, inboundLongitude: longitude } = need;
    const plan = yield* need.load('jobProductionPlan');
    const site = plan && (yield* plan.load('jobSite'));
    if (latitude && longitude)
      return yield* this.near(site?.name ?? plan?.formattedJobName, { latitude, longitude });

    return site ? yield* this.ofJobSite(site) : null;
  }

  /** Returns the newest location of that name near the point, or a new one. */
  *near(name: Maybe<string>, point: Point): Flow<MovementLocation> {
    const near = [point.latitude, point.longitude, SAME_PLACE_RADIUS].join('|');
    const [newest] = yield* this.query({ q: name, near }, '-created-at');

    return newest ?? (yield* this.create(name, point));
  }

  /** Returns the stop's own location. If the driver has completed the stop somewhere else, it returns a new one. */
  *ofCompletion(completion: RecordOf<'equipment-movement-stop-completion'>): Flow<MovementLocation | null> {
    const planned = completion.stop?.location ?? null;
    if (!completion.isLocationKnown || (planned && isAt(planned, completion))) return planned;

    return yield* this.create(planned?.name, completion);
  }

  *ofEvent(point: Point, name: string): Flow<MovementLocation> {
    const held = this.held.find((location) => isAt(location, point));
    if (held) return held;

    const found = yield* this.store.query(TYPE, { filter: { q: name, broker: this.brokerId } });
    const masking = this.store.app.use(Masking);
    const isNamed = (location: MovementLocation) => masking.unMock(location.name) === masking.unMock(name);
    return (
      found.find((location) => isAt(location, point) || isNamed(location)) ??
      (yield* this.create(name, point))
    );
  }

  *ofEstimate(point: Point, name: string): Flow<MovementLocation> {
    const held = this.held.find((location) => isAt(location, point));

    return yield* held ? saveValues(held, {}, { include: 'broker' }) : this.create(name, point);
  }
}
