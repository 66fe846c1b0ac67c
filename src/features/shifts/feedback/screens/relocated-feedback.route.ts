import { Route } from '@core/router/route';
import { FlashMessages } from '@platform/flash/flash-messages';

export class RelocatedFeedbackRoute extends Route {
  override beforeModel(): void {
    this.use(FlashMessages).info('Feedback section has been relocated to the Trucker Management section');
    this.replaceWith('~monitor.trucker-management.feedback');
  }
}
