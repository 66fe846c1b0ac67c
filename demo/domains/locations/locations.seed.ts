/*
 * Gives the user of each device a last known position and a diagnostic of the phone. One instant
 * is used for the user, the estimate and the diagnostic, so that the three agree on when the phone
 * was last seen. Devices and material sites must exist first, since the positions are scattered
 * around the sites.
 */
import { seed } from '@demo/engine/seed';
import { materialSitesSeed } from '../materials/material-sites.seed';
import { driverPhonesSeed } from '../people/driver-phones.seed';

const HEALTHY_PHONE = {
  isTrackable: true,
  isTracking: true,
  stopOnTerminate: false,
  permissionStatus: 'Always',
  locationAccuracyAuthorizationStatus: 'Full',
  areLocationServicesEnabled: true,
  isGPSLocationProviderEnabled: true,
  isNetworkLocationProviderEnabled: true,
  isIgnoringBatteryOptimizations: true,
  isInPowerSaverMode: false,
  isNotTrackingBecauseOfStationaryMode: false,
};

/** Each driver's phone was last seen within a few miles of a material site. Every fifth has gone quiet. */
export const locationsSeed = seed(
  'locations',
  [driverPhonesSeed, materialSitesSeed],
  ({ db, calendar, random }) => {
    for (const [index, device] of db.all('devices').entries()) {
      const user = device.one('user');
      const site = random.pick(db.all('material-sites'));
      // The offset is at most 0.04 degrees, or just under three miles of latitude. `toFixed` also
      // turns the result into text.
      const near = (key: string) => (site.number(key) + random.integer(-400, 400) / 10_000).toFixed(5);

      // True for indexes 4, 9, 14 and so on. A quiet phone was last seen 8 to 200 minutes ago, any
      // other one minute ago.
      const isQuiet = index % 5 === 4;
      const seenAt = calendar.minutesAfter(isQuiet ? -random.integer(8, 200) : -1);

      user?.set({ 'last-device-location-event-at': seenAt });
      db.add('user-location-estimates', {
        user,
        'last-known-latitude': near('address-latitude'),
        'last-known-longitude': near('address-longitude'),
        'last-known-heading': random.integer(0, 359),
        'last-known-time-zone-id': calendar.zone,
        'last-known-at': seenAt,
      });

      // A quiet phone differs from a healthy one in its location permission alone, which gives its
      // silence a visible cause.
      const diagnostic = db.add('device-diagnostics', {
        user,
        device,
        'device-identifier': device.text('identifier'),
        'created-at': seenAt,
        payload: isQuiet ? { ...HEALTHY_PHONE, permissionStatus: 'When in Use' } : HEALTHY_PHONE,
      });
      user?.set({ 'last-device-diagnostic': diagnostic });
    }
  },
);
