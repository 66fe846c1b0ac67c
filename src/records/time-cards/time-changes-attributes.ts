import { tracked } from '@core/reactive/tracked';
import { asInstant, asNumber, type Transform } from '@core/store/transforms';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { toNumber } from '@lib/numbers/parse-number';
import { isObject } from '@lib/values/objects';
import { isPresent, type Maybe } from '@lib/values/presence';
import { checkTimeOff } from '../validators/hours-rules';

export const TIME_CHANGES_ATTRIBUTE_NAMES = [
  'startAt',
  'endAt',
  'downMinutes',
  'submittedTravelMinutes',
] as const;

/** The new times that somebody enters for a time card. */
export class TimeChangesAttributes {
  @tracked accessor startAt: Maybe<Date>;
  @tracked accessor endAt: Maybe<Date>;
  @tracked accessor downMinutes: Maybe<number>;
  @tracked accessor submittedTravelMinutes: Maybe<number>;

  readonly validations: Validations = validations(this, () => ({
    downMinutes: validates.inline(() => checkTimeOff(this.downMinutes, this)),
  }));

  get hasSomeTimeChangesAttributes(): boolean {
    return TIME_CHANGES_ATTRIBUTE_NAMES.some((name) => isPresent(this[name]));
  }
}

export const asTimeChanges: Transform<TimeChangesAttributes> = {
  deserialize(wire, app) {
    const values = isObject(wire) ? wire : {};

    return Object.assign(new TimeChangesAttributes(), {
      startAt: asInstant.deserialize(values.start_at, app),
      endAt: asInstant.deserialize(values.end_at, app),
      downMinutes: asNumber.deserialize(values.down_minutes, app),
      submittedTravelMinutes: asNumber.deserialize(values.submitted_travel_minutes, app),
    });
  },

  serialize: ({ startAt, endAt, downMinutes, submittedTravelMinutes }) => ({
    start_at: startAt ? asInstant.serialize(startAt) : null,
    end_at: endAt ? asInstant.serialize(endAt) : null,
    down_minutes: toNumber(downMinutes),
    submitted_travel_minutes: toNumber(submittedTravelMinutes),
  }),
};
