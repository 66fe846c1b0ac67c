import { belongsTo, dateTime, json, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A phone's report on its location tracking. */
export class DeviceDiagnostic extends record('device-diagnostic', {
  deviceIdentifier: string,
  payload: json<Record<string, unknown>>(),
  createdAt: dateTime({ readOnly: true }),
  user: belongsTo('user'),
  device: belongsTo('device', { readOnly: true }),
}) {}
