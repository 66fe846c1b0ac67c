import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { sortByDescending } from '@lib/lists/sort-by';
import { hideSidebar } from '@session/layout/sidebar';
import { ADMIN } from '@session/navigation/perspectives';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { authorQuery } from '../newsletter-place';

class NewslettersScreen extends filteredScreen(
  namedAsWritten({
    query: filters.search({ label: 'Search', sentAs: 'similar', typingPause: 1000 }),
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

  override modelTask = modelTask(this, function* () {
    const { filter, only } = authorQuery(this);
    const newsletters = yield* this.use(QueryAll).perform('newsletter', {
      filter: { ...filter, ...this.screen.filter },
      include: 'organization',
      only,
    });

    // Search results keep their order, with the most similar text first.
    return this.screen.query ? newsletters : sortByDescending(newsletters, ({ id }) => Number(id));
  });
}

export class NewNewsletterRoute extends Route {
  override behaviours = this.routeName.startsWith(ADMIN) ? [hideSidebar()] : [];
}
