import { number } from '@core/store/fields';
import { record } from '@data/records/record';
import {
  isLive,
  isLocationKnown,
  LAST_KNOWN_FIELDS,
  latencySecondsOf,
  trackingColorOf,
  wasRecentlyLive,
} from './last-known';

/** The position that a user had at a certain time, as the server estimates it. */
export class UserLocationEstimate extends record('user-location-estimate', {
  ...LAST_KNOWN_FIELDS,
  lastKnownHeading: number,
}) {
  /** The direction in degrees, from 0 to 360. The server may send -90 for 270. */
  get lastKnownHeadingNormalized(): number | null {
    const heading = this.lastKnownHeading;
    return heading == null || heading >= 0 ? (heading ?? null) : heading + 360;
  }

  get isLocationKnown(): boolean {
    return isLocationKnown(this);
  }

  get lastKnownLatencySecondsDiff(): number | null {
    return latencySecondsOf(this);
  }

  get isLive(): boolean {
    return isLive(this);
  }

  get wasRecentlyLive(): boolean {
    return wasRecentlyLive(this);
  }

  get trackingStatus() {
    return { statusColor: trackingColorOf(this.isLocationKnown ? latencySecondsOf(this) : null) };
  }
}
