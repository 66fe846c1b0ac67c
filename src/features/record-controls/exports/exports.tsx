import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import type { Formatter } from '@features/record-controls/formatters/use-formatters';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { LoadedList } from '@ui/lists/loaded-list';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { ExportRow } from './export-row';
import { type Export, EXPORTED_RESOURCES, type ExportType, listedFields } from './formatted-file';
import { sendProjectActuals } from './send-project-actuals';
import { SlowFormatting } from './slow-formatting';
import { useFormattingFilesRefresher } from './use-formatting-files-refresher';

interface Props {
  brokerId: string;
  modelName: ExportType;
  /** If this is given, only exports with one of these records show. */
  resourceIds?: readonly string[];
  selectedFormatter?: Maybe<Formatter>;
  /** The export that was just created. If it changes, the list loads again and comes into view. */
  newest?: Export;
  isInset?: boolean;
}

/** Lists a branch's exports of one type, the newest first. */
export const Exports = observer(function Exports(props: Props) {
  const { brokerId, modelName, resourceIds, selectedFormatter, newest, isInset } = props;
  const queryAll = useService(QueryAll);
  const [formatterName, setFormatterName] = useState<string | null>(null);
  const place = useRef<HTMLDivElement>(null);

  // The button that created the file may be far above this list.
  useEffect(() => {
    if (newest) place.current?.scrollIntoView({ block: 'nearest' });
  }, [newest]);

  const filter = {
    organization: `Broker|${brokerId}`,
    [EXPORTED_RESOURCES[modelName]]: resourceIds?.join(',') || undefined,
    'organization-formatter': selectedFormatter?.id,
  };

  const load = useComputedTask([modelName, filter, newest?.id], function* (): Flow<readonly Export[]> {
    return yield* queryAll.perform(modelName, { filter, ...listedFields(modelName) });
  });
  // The list of a whole branch has the files of several years, and takes many requests.
  useRefreshWhileShown(load, { every: resourceIds ? 60_000 : 10 * 60_000 });

  const exports = sortByDescending(load.value, 'createdAt');
  const names = uniq(compact(exports.map((each) => each.organizationFormatter?.name))).toSorted();
  const isNarrowed = formatterName !== null && names.includes(formatterName);

  const files = exports.filter(({ status }) => status === 'processing');
  const refresher = useFormattingFilesRefresher({
    files,
    fetchProcessingFiles: () => all(files.map((file) => file.reload(listedFields(modelName)))),
  });

  return (
    <div ref={place} className="grid grid-cols-1 gap-4">
      {names.length > 1 && (
        <Select
          label="Kind of file"
          isLabelHidden
          isClearable
          blankLabel="All kinds"
          className="sm:max-w-xs"
          options={names.map((name) => ({ value: name, label: name }))}
          value={isNarrowed ? formatterName : null}
          onChange={setFormatterName}
        />
      )}

      <SlowFormatting refresher={refresher} />

      <LoadedList
        from={load}
        items={exports.filter((each) => !isNarrowed || each.organizationFormatter?.name === formatterName)}
        isInset={isInset}
        empty={{
          icon: 'file-download',
          title: 'No exports yet',
          description: 'The files that you create are kept here.',
        }}
      >
        {(file) => (
          <ExportRow
            file={file}
            actions={file.isA('project-actuals-export') && <SendButton actuals={file} />}
          />
        )}
      </LoadedList>
    </div>
  );
});

const SendButton = observer(function SendButton({
  actuals,
}: {
  actuals: RecordOf<'project-actuals-export'>;
}) {
  const sendTask = useTask({ policy: 'drop' }, function* (): Flow {
    yield* sendProjectActuals(actuals);
  });
  const isSent = actuals.isorganizationProjectActualsExportSuccessful;

  return (
    <Btn
      icon={isSent ? 'check' : 'paper-plane'}
      isDisabled={isSent}
      isPending={sendTask.isRunning}
      onClick={sendTask.start}
    >
      {isSent ? 'Sent to Accounting' : 'Send to Accounting'}
    </Btn>
  );
});
