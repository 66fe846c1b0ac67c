import { Route } from '@core/router/route';
import { FlashMessages } from '@platform/flash/flash-messages';

export class RelocatedReportCardsRoute extends Route {
  override beforeModel(): void {
    const name = this.node.paramNames.includes('trucker_id') ? 'Report Card' : 'Trucking Report Card';

    this.use(FlashMessages).info(`${name} section has been relocated to the Trucker Management section`);
    this.replaceWith('~monitor.trucker-management.trucking-report-cards');
  }
}
