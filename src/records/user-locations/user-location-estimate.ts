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

/** The server's estimate of a user's position at a given time. */
export class UserLocationEstimate extends record('user-location-estimate', {
  ...LAST_KNOWN_FIELDS,
  lastKnownHeading: number,
}) {
  get isLocationKnown(): boolean {
    return isLocationKnown(this);
  }

  get lastKnownLatencySecondsDiff(): number | null {
    return latencySecondsOf(this);
  }

  get isLive(): boolean {
    return isLive(this);
  }

  get trackingStatus() {
    return { statusColor: trackingColorOf(this.isLocationKnown ? latencySecondsOf(this) : null) };
  }

  get wasRecentlyLive(): boolean {
    return wasRecentlyLive(this);
  }
}
