import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { PLATFORM_ZONE } from '@lib/dates/zone';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';

const q = filters.search({ label: 'Search', sentAs: 'similar', typingPause: 1000 });

class ReleaseNotesScreen extends filteredScreen(
  namedAsWritten({
    q,
    navigationInstructions: filters.yesNo({
      label: 'Navigation instructions',
      sentAs: 'has-navigation-instructions-guess',
    }),
  }),
) {}

/** All notes, for the administrators who write them. */
export class ReleaseNotesRoute extends Route {
  override screen = this.screenState(ReleaseNotesScreen);

  override modelTask = pagedModelTask(this, 'release-note', () => ({
    filter: this.screen.filter,
    include: 'created-by',
    // Search results keep their order, with the most similar text first.
    ...(!this.screen.q && { sort: '-created-at' }),
  }));
}

class PublishedReleaseNotesScreen extends filteredScreen({ q }) {}

export class PublishedReleaseNotesRoute extends Route {
  override screen = this.screenState(PublishedReleaseNotesScreen);

  override modelTask = pagedModelTask(this, 'release-note', () => ({
    filter: {
      'is-published': true,
      'released-on-max': this.use(DateTimeFormatter).today(PLATFORM_ZONE),
      ...this.screen.filter,
    },
    include: 'created-by',
    ...(!this.screen.q && { sort: '-released-on' }),
  }));
}
