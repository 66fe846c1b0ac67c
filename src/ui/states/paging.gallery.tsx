import { tracked } from '@core/reactive/tracked';
import type { PagedLoadable } from '@core/tasks/loadable';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { Specimen } from '../gallery/specimen';
import { ListItem } from '../lists/list-item';
import { LoadedList } from '../lists/loaded-list';
import { LoadedSoFar } from './loaded-so-far';

class SampleTickets extends ViewState implements PagedLoadable<{ id: string }> {
  @tracked accessor count = 15;

  readonly isLoading = false;
  readonly errors = [];

  readonly loadPageTask = task(this, { policy: 'drop' }, function* () {
    yield* sleep(400);
    this.count += 15;
  });

  readonly loadMore = this.loadPageTask.start;
  readonly retry = this.loadMore;

  get value() {
    return Array.from({ length: this.count }, (_, index) => ({ id: String(88_400 + index) }));
  }

  get hasMore() {
    return this.count < 45;
  }

  get isLoadingMore() {
    return this.loadPageTask.isRunning;
  }
}

export function PagingGallery() {
  const tickets = useViewState(SampleTickets);

  return (
    <Specimen title="Three pages, loaded on scroll" layout="bare">
      <LoadedSoFar pages={tickets}>These are 321 tons, in the tickets loaded so far.</LoadedSoFar>
      <LoadedList from={tickets} empty={{ title: 'No tickets' }} shouldAnimate>
        {({ id }) => <ListItem icon="material-transaction" title={`Ticket ${id}`} aside="21.40 tons" />}
      </LoadedList>
    </Specimen>
  );
}
