import { belongsTo, dateTime, json, string } from '@core/store/fields';
import { eachKey } from '@core/store/merges';
import { record } from '@data/records/record';
import type { OutgoingResource, WireResource } from '@data/server/document';
import { Store } from '@data/store/store';
import { hoursBetween } from '@lib/dates/instant';
import { isBlank } from '@lib/values/presence';

const PUSHABLE_STATUSES = { opted_in: 'opted_in', opted_out: 'opted_out' } as const;

const PUSH_TOKEN_KEY = 'fcm-push-token';
const INACTIVE_AFTER_HOURS = 30 * 24;

/** What the app tells about its phone. */
export interface DeviceInfo {
  platform?: string;
  manufacturer?: string;
  model?: string;
  osVersion?: string;
}

/** The client on one phone or in one browser of a user. */
export class Device extends record('device', {
  identifier: string,
  fcmPushToken: string({ sent: 'whenSet' }),
  pushableStatus: string<keyof typeof PUSHABLE_STATUSES>(),
  lastActiveAt: dateTime,
  lastNativeAppVersion: string,
  lastDeviceInfo: json<DeviceInfo>({ merge: eachKey }),
  user: belongsTo('user'),
}) {
  /** The same for all records of one phone. There is a new record whenever the user installs the app again. */
  get uniquenessKey(): string {
    const { platform, manufacturer, model } = this.lastDeviceInfo ?? {};
    return model ? [this.userId, platform, manufacturer, model].join('|') : this.clientId;
  }

  /** Whether the user has changed to another device, and has used that one a month or more after this one. */
  get isRelativelyInactive(): boolean {
    const { lastActiveAt, userId } = this;
    const others = this.use(Store)
      .peekAll('device')
      .filter((device) => device.userId === userId);

    return others.some(
      ({ lastActiveAt: otherAt }) =>
        otherAt && (!lastActiveAt || hoursBetween(lastActiveAt, otherAt) > INACTIVE_AFTER_HOURS),
    );
  }

  /** Removes the push token from responses, so that the client never has the token of another device. */
  static override beforeLoad({ attributes }: WireResource): void {
    delete attributes?.[PUSH_TOKEN_KEY];
  }

  override beforeSave({ attributes }: OutgoingResource): void {
    if (isBlank(attributes[PUSH_TOKEN_KEY])) delete attributes[PUSH_TOKEN_KEY];
  }
}
