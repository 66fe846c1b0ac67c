import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import { Clock } from '../clock/clock';
import type { Position } from './position-source';

// A parked phone's positions wander by about this much.
const STATIONARY_RADIUS_METERS = 25;
const STOP_TIMEOUT = 5 * 60_000;
const METERS_PER_DEGREE = 111_320;

/** Tells from a run of positions whether the phone is moving, so that no motion sensor need be asked for. */
export class MotionDetector {
  /** Null until the phone has either moved or stood for five minutes. */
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

/** Takes the earth as flat, which it is over a few hundred metres. */
function metersBetween(from: Position, to: Position): number {
  const eastward = (to.longitude - from.longitude) * Math.cos((from.latitude * Math.PI) / 180);
  return Math.hypot(to.latitude - from.latitude, eastward) * METERS_PER_DEGREE;
}
