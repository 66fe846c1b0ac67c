import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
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

  override modelTask = modelTask(this, () =>
    this.use(Store).find('newsletter', this.param('newsletter_id'), {
      reload: true,
      include: 'organization,file-attachments,file-attachments.created-by',
    }),
  );
}
