import { dateTime, set, string } from '@core/store/fields';
import { record } from '@data/records/record';

export const RELEASE_STATUSES = ['submitted', 'in_review', 'released', 'rejected'] as const;

export interface ReleaseChannelDetails {
  channel: 'google-play-store' | 'apple-app-store';
  last_submitted_at: string;
  status: string;
}

/** A build of the phone app, with its status in each store. */
export class NativeAppRelease extends record('native-app-release', {
  gitTag: string,
  gitSha: string,
  buildNumber: string,
  releaseChannelDetails: set<ReleaseChannelDetails>({ by: 'channel' }),
  createdAt: dateTime({ readOnly: true }),
}) {
  get androidReleaseDetails(): ReleaseChannelDetails | undefined {
    return this.releaseChannelDetails.find(({ channel }) => channel === 'google-play-store');
  }

  get iosReleaseDetails(): ReleaseChannelDetails | undefined {
    return this.releaseChannelDetails.find(({ channel }) => channel === 'apple-app-store');
  }
}
