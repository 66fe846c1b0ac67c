import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { Spinner } from '@ui/loading/spinner';
import { observer } from 'mobx-react-lite';
import { ExportedFile } from './exported-file';

export type CorvaneExport =
  | RecordOf<'corvane-inbound-material-transaction-export'>
  | RecordOf<'corvane-outbound-material-transaction-export'>;

const POLL_MS = 5000;
const MAX_PASSES = 5;

interface Props {
  file: CorvaneExport;
  onStartOver: () => void;
}

/** Waits for the export's file, which the server writes some time after it has saved the export. */
class FileLookup extends ViewState<Props> {
  override setUp(): void {
    this.pollForCSVTask.start();
    // Warns the user who reloads the page while it waits. The page would forget the file.
    this.onDestroy(this.use(UnsavedWork).add(() => this.pollForCSVTask.isRunning));
  }

  readonly pollForCSVTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { file } = this.props;
    const until = () => !!file.csv;

    // The store writes the response's text into `file`, so `until` sees it.
    yield* poll(this, { every: POLL_MS, mostPasses: MAX_PASSES, isGated: false, until }, function* () {
      yield* this.use(Store).query(`corvane-${file.direction}-material-transaction-export`, {
        filter: { id: file.id },
        include: 'created-by',
      });
    });
  });
}

export const CorvaneFile = observer(function CorvaneFile(props: Props) {
  const { pollForCSVTask } = useViewState(FileLookup, props);

  const pending = pollForCSVTask.isRunning ? (
    <p className="flex items-center gap-2">
      <Spinner /> The file is being written.
    </p>
  ) : (
    <>
      <ServerErrors errors={pollForCSVTask.serverErrors} />
      <div className="flex flex-wrap items-center justify-between gap-2">
        The file has not come yet.
        <Btn onClick={pollForCSVTask.start}>Look Again</Btn>
      </div>
    </>
  );

  return <ExportedFile {...props} pending={props.file.csv ? undefined : pending} />;
});
