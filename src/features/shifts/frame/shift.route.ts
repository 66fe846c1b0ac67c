import { Route } from '@core/router/route';
import type { Run } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf } from '@records/zones/zone-of';
import type { Shift } from './shift';

const OFFER_INCLUDES = [
  'tender.buyer',
  'tender.seller',
  'job-schedule-shift.broker',
  'job-schedule-shift.customer',
  'job-schedule-shift.job-site',
  'job-schedule-shift.start-site',
  'job-schedule-shift.trailer-classification',
  'job-schedule-shift.job.job-production-plan.job-production-plan-material-types.material-type',
  'job-schedule-shift.job.material-sites',
  'job-schedule-shift.job.material-types',
];

const WORKING_SHIFT_INCLUDES = [
  'accepted-trucker',
  'seller-operations-contact',
  'trailer',
  'tractor',
  'service-events.created-by',
  'expected-time-of-arrivals',
  'current-driver-assignment-acknowledgements.created-by',
  'time-cards',
];

/**
 * Loads a shift once for its page and for the screens beneath it. A screen that serves both customers and truckers
 * asks for `enclosing(ShiftRoute)`, and reads the working shift as `brokerShift`.
 */
export abstract class ShiftRoute extends Route {
  /** The include path from this shift to the working shift. */
  protected abstract readonly workingShiftPrefix: string;

  override modelTask = modelTask(this, () => this.loadShift());

  loadShift(): Run<Shift> {
    return this.use(Store).find('tender-job-schedule-shift', this.tenderJobScheduleShiftId, {
      include: [
        ...OFFER_INCLUDES,
        ...WORKING_SHIFT_INCLUDES.map((path) => this.workingShiftPrefix + path),
      ].join(','),
      meta: { tender_job_schedule_shift: 'current_user_can_acknowledge' },
      reload: true,
    });
  }

  /** When the shift starts, for the page's title. */
  protected get startsAt(): Maybe<string> {
    const shift = this.modelTask.value;
    return shift && this.use(DateTimeFormatter).formatWhen(shift.startAt, { timeZone: zoneOf(shift) });
  }

  /** From the address, so this is known before the shift is loaded. */
  get tenderJobScheduleShiftId(): string {
    return this.param('shift_id');
  }
}
