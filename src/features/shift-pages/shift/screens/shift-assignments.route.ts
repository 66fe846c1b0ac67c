import { Route } from '@core/router/route';
import { FlashMessages } from '@platform/flash/flash-messages';

/** An old address. It leads to the management board. */
export class ShiftAssignmentsRoute extends Route {
  override beforeModel(): void {
    this.use(FlashMessages).info(
      'Shift Assignments is deprecated. You have been redirected to Shift Management',
    );
    this.replaceWith('~shifts.management');
  }
}
