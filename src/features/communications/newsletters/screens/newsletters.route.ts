import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { hideSidebar } from '@session/layout/sidebar';
import { ADMIN } from '@session/navigation/perspectives';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { authorFilter, writerGuards } from '../newsletter-place';

class NewslettersScreen extends filteredScreen(
  namedAsWritten({
    query: filters.search({ label: 'Search', sentAs: 'q' }),
    isPublished: filters.yesNo({
      label: 'Publication',
      yes: 'Published or scheduled',
      no: 'Not published',
      sentAs: 'is-published',
    }),
  }),
) {}

export class NewslettersRoute extends Route {
  override screen = this.screenState(NewslettersScreen);
  override behaviours = writerGuards(this.routeName);

  override modelTask = pagedModelTask(this, 'newsletter', () => ({
    filter: { ...authorFilter(this), ...this.screen.filter },
    include: 'created-by',
    sort: '-created-at',
  }));
}

export class NewNewsletterRoute extends Route {
  override behaviours = [
    ...writerGuards(this.routeName),
    ...(this.routeName.startsWith(ADMIN) ? [hideSidebar()] : []),
  ];
}
