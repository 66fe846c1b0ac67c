import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class LineupRow extends lightCopy(
  'lineup.list',
  'lineup',
  ['name'],
  { customer: belongsTo('customer', { sync: true }) },
  { is: ['has-lineup-window'] },
) {
  get customerCompanyName() {
    return this.customer?.companyName;
  }
}

export class LineupRowCustomer extends lightCopy(
  'lineup.list',
  'customer',
  ['companyName', 'defaultTimeZoneId'],
  {
    broker: belongsTo('broker', { sync: true }),
  },
) {}

export class LineupRowBroker extends lightCopy('lineup.list', 'broker') {}
