import { dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class DigitalFleetEvent extends record('digital-fleet-event', {
  eventAt: dateTime,
  truckId: string,
  uniqueid: string,
  eventId: string,
  eventName: string,
}) {}
