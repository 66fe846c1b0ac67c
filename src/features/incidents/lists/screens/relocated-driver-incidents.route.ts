import { Route } from '@core/router/route';
import { FlashMessages } from '@platform/flash/flash-messages';

export class RelocatedDriverIncidentsRoute extends Route {
  override beforeModel(): void {
    this.use(FlashMessages).info(
      'Driver Incident Report section has been relocated to the Trucker Management section',
    );
    this.replaceWith('~monitor.trucker-management.driver-incident-report');
  }
}
