import type { PagedLoadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise, sleep, waitUntil } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { loadAllPages } from '@data/paging/load-all-pages';
import { FlashMessages } from '@platform/flash/flash-messages';
import { LOADING_MARK } from '@ui/loading/loading-mark';
import { GapFiller } from '@ui/scrolling/gap-filler';
import { createRef } from 'react';
import type { ExportOptions } from './table-exporter';

const CHECK_MS = 250;

interface Props {
  options: ExportOptions;
  /** Some rows have not loaded yet. */
  isIncomplete?: boolean;
  /** The list that the table shows, if it loads in pages. The export loads all of them. */
  pages?: PagedLoadable<unknown>;
}

/** Exports a table: loads the rest of the list, waits until every row is there with its details, then reads the table. */
export class TableExport extends ViewState<Props> {
  readonly container = createRef<HTMLDivElement>();

  readonly exportTask = task(this, { policy: 'drop' }, function* (kind: 'exportCSV' | 'exportExcel'): Flow {
    const { pages } = this.props;

    if (pages && !(yield* loadAllPages(pages))) {
      this.use(FlashMessages).error('Nothing was exported, as part of the list could not be loaded.');
      return;
    }

    // Wait until the table has received the rows of the last page.
    yield* sleep(0);
    yield* waitUntil(() => !this.props.isIncomplete);

    const element = this.container.current;
    if (!element) return;

    yield* this.use(GapFiller).fillAll(element);
    // An unfolded row loads its details when it is drawn. Long details have gaps of their own.
    while (element.querySelector(`table ${LOADING_MARK}`)) {
      yield* sleep(CHECK_MS);
      yield* this.use(GapFiller).fillAll(element);
    }

    // The exporter loads only now, because every first page would otherwise load it, too.
    const { TableExporter } = yield* fromPromise(() => import('./table-exporter'));
    yield* fromPromise(() => this.use(TableExporter)[kind](element, this.props.options));
  });

  /** While further pages load, this is a text such as "Loading 150", because that can take a while. */
  get label(): string {
    const { pages } = this.props;
    const isLoading = this.exportTask.isRunning && (pages?.isLoadingMore || pages?.hasMore);

    return isLoading ? `Loading ${pages?.value?.length ?? ''}` : 'Export';
  }
}
