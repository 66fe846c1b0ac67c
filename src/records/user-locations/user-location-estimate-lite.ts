import { record } from '@data/records/record';
import { isLive, isLocationKnown, LAST_KNOWN_FIELDS, latencySecondsOf } from './last-known';

export class UserLocationEstimateLite extends record('user-location-estimate-lite', LAST_KNOWN_FIELDS, {
  resource: 'user-location-estimate',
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
}
