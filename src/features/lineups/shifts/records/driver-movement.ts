import { lightCopy } from '@data/records/record';

/** Tells whether a driver's phone still reports where it is. */
export class MovingDriver extends lightCopy('lineup.driver-movement', 'user', [
  'lastDeviceLocationEventAt',
]) {}
