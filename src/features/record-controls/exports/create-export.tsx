import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { trySave } from '@data/persistence/try-save';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import type { Formatter } from '@features/record-controls/formatters/use-formatters';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { type Export, type ExportType, setResourceIds } from './formatted-file';

const POLL_INTERVAL = 5000;

interface Props {
  modelName: ExportType;
  selectedFormatter: Maybe<Formatter>;
  /** The records to export. Light copies will do. */
  selectedResources: readonly { id: string }[];
  /** Loads these records again when the user presses the button, because the page may have been open for hours. */
  loadAgain?: (formatter: Maybe<Formatter>) => Flow<Props['selectedResources'] | undefined>;
  hideExports?: () => void;
  afterSave?: (created: Export) => void;
}

class ExportCreation extends ViewState<Props> {
  readonly createExportTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { modelName, selectedFormatter, selectedResources, loadAgain, hideExports, afterSave } = this.props;
    const exported = loadAgain ? yield* loadAgain(selectedFormatter) : selectedResources;
    if (!exported?.length) return;
    hideExports?.();

    const created = this.use(Store).create(modelName, { organizationFormatter: selectedFormatter });
    setResourceIds(
      created,
      exported.map(({ id }) => id),
    );
    if (!(yield* trySave(created))) return;

    afterSave?.(created);
    this.pollFindExportTask.start(created);
  });

  private readonly pollFindExportTask = task(this, {}, function* (created: Export): Flow {
    const until = () => created.status !== 'processing';

    yield* poll(this, { every: POLL_INTERVAL, startsAtOnce: true, until }, () =>
      created.reload({ include: 'organization' }),
    );
  });
}

/** A button that starts an export. While it is on the screen, it follows the export. */
export const CreateExport = observer(function CreateExport(props: Props) {
  const { createExportTask } = useViewState(ExportCreation, props);

  return (
    <Btn
      variant="primary"
      icon="plus"
      className="max-w-full"
      isDisabled={!props.selectedFormatter || (props.selectedResources.length === 0 && !props.loadAgain)}
      isPending={createExportTask.isRunning}
      onClick={createExportTask.start}
    >
      <span className="truncate">Create {props.selectedFormatter?.description}</span>
    </Btn>
  );
});
