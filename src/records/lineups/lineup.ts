import { lazy } from '@core/reactive/lazy';
import { belongsTo, dateTime, hasMany, json, meta, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import type { DayPart } from '@lib/dates/day-parts';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { dayPartOfWindow, lineupWindow } from './lineup-window';

interface Placement {
  date: Maybe<Day>;
  timeLabel: Maybe<DayPart>;
}

/**
 * A customer's plans and shifts of one day or night, for which the branch chooses truckers. Only `startAtMin` and `startAtMax`
 * are sent. Setting `date` or `timeLabel` changes them.
 */
export class Lineup extends record('lineup', {
  name: string,
  startAtMin: dateTime,
  startAtMax: dateTime,
  createdAt: dateTime({ readOnly: true }),
  meta: meta<{ trucker_assignment_statistics: unknown }>(),

  customer: belongsTo('customer'),
  lineupJobProductionPlans: hasMany('lineup-job-production-plan', { inverse: 'lineup' }),
  lineupJobScheduleShifts: hasMany('lineup-job-schedule-shift', { inverse: 'lineup' }),
  lineupDispatches: hasMany('lineup-dispatch', { inverse: 'lineup' }),

  /** The date or the label, while the other one is missing. Both are needed to work out the window. */
  partialWindow: json<Placement>({ clientOnly: true }),
}) {
  /** The branch's zone, because lineups are dispatched on the branch's pages. */
  get timeZoneId(): Zone {
    return this.use(NavHierarchy).branchTimeZoneId;
  }

  get date(): Maybe<Day> {
    return this.startAtMin ? dayOf(this.startAtMin, this.timeZoneId) : this.partialWindow?.date;
  }

  set date(date: Maybe<Day>) {
    this.place({ date, timeLabel: this.timeLabel });
  }

  get timeLabel(): Maybe<DayPart> {
    return dayPartOfWindow(this, this.timeZoneId) ?? this.partialWindow?.timeLabel;
  }

  set timeLabel(timeLabel: Maybe<DayPart>) {
    this.place({ date: this.date, timeLabel });
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      customer: validates.presence(),
      date: validates.presence(),
      timeLabel: validates.presence(),
    }));
  }

  private place({ date, timeLabel }: Placement): void {
    const window = date && timeLabel ? lineupWindow(date, timeLabel, this.timeZoneId) : null;

    this.partialWindow = window ? null : { date, timeLabel };
    this.startAtMin = window?.startAtMin ?? null;
    this.startAtMax = window?.startAtMax ?? null;
  }
}
