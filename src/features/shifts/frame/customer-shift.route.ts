import type { Behaviour } from '@core/router/behaviour';
import { pageTitle } from '@session/layout/title-bar';
import { ShiftRoute } from './shift.route';

/** The page of a shift in a customer's tender. `brokerShift` is its working shift. */
export class CustomerShiftRoute extends ShiftRoute {
  override behaviours: Behaviour[] = [
    pageTitle(
      () => `Shift #${this.tenderJobScheduleShiftId}`,
      () => this.startsAt,
    ),
  ];

  protected readonly workingShiftPrefix = 'accepted-broker-tender-job-schedule-shift.';
}
