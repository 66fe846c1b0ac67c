import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, number, string, transformed } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { trySave } from '@data/persistence/try-save';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { checkTimeOff } from '../validators/hours-rules';
import { unique } from '../validators/unique';
import { asMaximumQuantities } from './service-type-unit-of-measure-quantity-item';

const MINUTES_PER_WEEK = 10_080;
const ESTIMATE_PAUSE_MS = 500;

/** The times and largest quantities that a foreman allows for a shift's time card, before it is submitted. */
export class TimeCardPreApproval extends record('time-card-pre-approval', {
  explicitStartAt: dateTime,
  explicitEndAt: dateTime,
  explicitDownMinutes: number,
  maximumQuantitiesAttributes: transformed(asMaximumQuantities, { default: () => [] }),
  shouldAutomaticallyCreateAndSubmit: boolean({ default: true }),
  automaticSubmissionDelayMinutes: number({ default: 60 }),
  delayAutomaticSubmissionAfterHours: boolean({ default: false }),
  skipQuantityValidation: boolean({ default: false, sent: 'whileOn' }),
  note: string,
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),

  submitAt: dateTime({ readOnly: true }),
  canUpdate: boolean({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  createdBy: belongsTo('user', { readOnly: true }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      tenderJobScheduleShift: [validates.presence(), unique.timeCardPreApproval(this)],
      explicitDownMinutes: validates.inline(() => checkTimeOff(this.explicitDownMinutes, this.expectedTimes)),
      automaticSubmissionDelayMinutes: validates.number({ integer: true, gt: 0, lte: MINUTES_PER_WEEK }),
      maximumQuantitiesAttributes: validates.hasMany(),
    }));
  }

  /** The entered times, or else those of the shift. */
  private get expectedTimes() {
    const shift = this.tenderJobScheduleShift;

    return {
      startAt: this.explicitStartAt ?? shift?.startAt,
      endAt: this.explicitEndAt ?? shift?.endAt,
    };
  }

  get explicitStartAtWithDownMinutesSideEffect(): Maybe<Date> {
    return this.explicitStartAt;
  }

  set explicitStartAtWithDownMinutesSideEffect(startAt: Maybe<Date>) {
    this.explicitStartAt = startAt;
    this.setExplicitDownMinutesFromEstimateTask.start();
  }

  get explicitEndAtWithDownMinutesSideEffect(): Maybe<Date> {
    return this.explicitEndAt;
  }

  set explicitEndAtWithDownMinutesSideEffect(endAt: Maybe<Date>) {
    this.explicitEndAt = endAt;
    this.setExplicitDownMinutesFromEstimateTask.start();
  }

  @lazy get setExplicitDownMinutesFromEstimateTask(): Task<void> {
    return task(this as TimeCardPreApproval, { policy: 'restartable' }, function* (): Flow {
      yield* sleep(ESTIMATE_PAUSE_MS);

      const estimate = this.use(Store).create('down-minutes-estimate', {
        tenderJobScheduleShiftId: this.tenderJobScheduleShiftId,
        timeCardStartAt: this.explicitStartAt,
        timeCardEndAt: this.explicitEndAt,
      });
      if (yield* trySave(estimate)) this.explicitDownMinutes = estimate.minutes;
    });
  }

  @lazy get saveTask(): Task<void> {
    return task(this as TimeCardPreApproval, function* (): Flow {
      yield* this.save({ include: 'created-by' });
    });
  }
}
