import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import { Clock } from '../clock/clock';
import type { Position } from './position-source';

// The positions of a parked phone differ by about this much.
const STATIONARY_RADIUS_METERS = 25;
const STOP_TIMEOUT = 5 * 60_000;
const METERS_PER_DEGREE = 111_320;

/** Tells from the last positions whether the phone is moving. So the app needs no permission for the motion sensor. */
export class MotionDetector {
  /** Null until the phone has moved, or has stood still for five minutes. */
  @tracked accessor isMoving: boolean | null = null;
  @tracked accessor isMovingChangedAt: Date | null = null;

  readonly #clock: Clock;
  #anchor?: Position;
  #stopTimer?: ReturnType<typeof setTimeout>;

  constructor(owner: Owner) {
    this.#clock = owner.use(Clock);
    owner.onDestroy(() => this.reset());
  }

  observe(position: Position): void {
    if (this.#anchor) {
      const radius = Math.max(STATIONARY_RADIUS_METERS, position.accuracy);
      if (metersBetween(this.#anchor, position) <= radius) return;
      this.#become(true);
    }

    this.#anchor = position;
    clearTimeout(this.#stopTimer);
    this.#stopTimer = setTimeout(() => this.#become(false), STOP_TIMEOUT);
  }

  reset(): void {
    clearTimeout(this.#stopTimer);
    this.#anchor = undefined;
    this.isMoving = null;
    this.isMovingChangedAt = null;
  }

  #become(isMoving: boolean): void {
    if (isMoving === this.isMoving) return;

    this.isMoving = isMoving;
    this.isMovingChangedAt = this.#clock.now();
  }
}

/** Calculates as if the earth were flat. Over a few hundred metres, that makes no difference. */
function metersBetween(from: Position, to: Position): number {
  const eastward = (to.longitude - from.longitude) * Math.cos((from.latitude * Math.PI) / 180);
  return Math.hypot(to.latitude - from.latitude, eastward) * METERS_PER_DEGREE;
}
