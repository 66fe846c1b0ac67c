import type { Behaviour } from '@core/router/behaviour';
import { pageTitle } from '@session/layout/title-bar';
import { ShiftRoute } from './shift.route';

/** The page of a trucker's shift, which is the working shift itself. */
export class TruckerShiftRoute extends ShiftRoute {
  override behaviours: Behaviour[] = [
    pageTitle(
      () => `#${this.tenderJobScheduleShiftId}`,
      () => this.startsAt,
    ),
  ];

  protected readonly workingShiftPrefix = '';
}
