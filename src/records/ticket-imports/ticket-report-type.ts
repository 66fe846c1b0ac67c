import { belongsTo, string, transformed } from '@core/store/fields';
import { eachItemBy } from '@core/store/merges';
import { record } from '@data/records/record';
import { asTruckersConfig, type TruckerConfig } from './truckers-config';

/** A format of ticket reports. Its patterns recognise the vehicle numbers of each trucker. */
export class TicketReportType extends record(
  'ticket-report-type',
  {
    name: string,
    truckersConfig: transformed<readonly TruckerConfig[]>(asTruckersConfig, {
      default: () => [],
      merge: eachItemBy('id'),
    }),
    broker: belongsTo('broker'),
  },
  { hasUndeclaredSubtypes: true },
) {}
