import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { type DayPart, TIMES } from '@lib/dates/day-parts';
import type { Zone } from '@lib/dates/zone';
import { dayPartOfWindow } from '@records/lineups/lineup-window';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

export class LineupRow extends lightCopy('lineup.list', 'lineup', ['name', 'startAtMin', 'startAtMax'], {
  customer: belongsTo('customer', { sync: true }),
}) {
  get customerCompanyName() {
    return this.customer?.companyName;
  }

  get timeZoneId(): Zone {
    return this.use(NavHierarchy).branchTimeZoneId;
  }

  get date(): Day | undefined {
    return this.startAtMin ? dayOf(this.startAtMin, this.timeZoneId) : undefined;
  }

  get timeLabel(): DayPart | undefined {
    return dayPartOfWindow(this, this.timeZoneId);
  }

  get time() {
    return TIMES.find(({ label }) => label === this.timeLabel);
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
