import { isOutage } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import type { FormattedFile } from './formatted-file';

const PASSES = 7;

interface Props {
  /** The files that the server is still formatting. */
  files: readonly FormattedFile[];
  fetchProcessingFiles: () => Run<unknown>;
}

class FormattingFilesRefresher extends ViewState<Props> {
  /** The pause before the next reload. Undefined if no more reloads follow, even if some files are not ready. */
  @tracked accessor delayMilliSeconds: number | undefined;

  get isFormattingCompletedForAllFiles(): boolean {
    return this.props.files.length === 0;
  }

  readonly refreshTask = task(this, { policy: 'restartable' }, function* (): Flow {
    for (let pass = 0; pass < PASSES && !this.isFormattingCompletedForAllFiles; pass++) {
      this.delayMilliSeconds = 10_000 + 1000 * 2 ** pass;

      try {
        yield* this.props.fetchProcessingFiles();
      } catch (failure) {
        if (!isOutage(failure)) {
          this.delayMilliSeconds = undefined;
          throw failure;
        }
      }
      yield* sleep(this.delayMilliSeconds);
    }

    this.delayMilliSeconds = undefined;
  });

  override setUp(): void {
    this.watch(
      () => this.props.files.map(({ id, status }) => `${id} ${status ?? ''}`),
      () => this.refreshTask.start(),
    );
  }
}

/** Reloads files while they are being formatted, with growing pauses, and gives up after about three minutes. */
export function useFormattingFilesRefresher(props: Props) {
  return useViewState(FormattingFilesRefresher, props);
}
