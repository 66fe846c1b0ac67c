import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import { hideSidebar } from '@session/layout/sidebar';
import { pageTitle } from '@session/layout/title-bar';
import { ADMIN, TRUCKER } from '@session/navigation/perspectives';

export class NewsletterRoute extends Route {
  override behaviours = [
    ...(this.routeName.startsWith(ADMIN) ? [hideSidebar()] : []),
    pageTitle(() => {
      const id = this.param('newsletter_id');
      return [ADMIN, TRUCKER].some((area) => this.routeName.startsWith(area)) ? id : `Newsletter #${id}`;
    }),
  ];

  override modelTask = recordTask(this, 'newsletter', 'newsletter_id', {
    include: 'organization,file-attachments,file-attachments.created-by',
  });
}
