import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Exports } from '@features/record-controls/exports/exports';
import type { Export } from '@features/record-controls/exports/formatted-file';
import { NewExport } from '@features/record-controls/exports/new-export';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { countsInTotals } from '@records/time-sheets/counts-in-totals';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { useRowSelection } from '@ui/selection/use-row-selection';
import { FailedPart } from '@ui/states/failed-part';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { tickColumn } from '@ui/tables/tick-column';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  brokerId: string;
  timeSheets: readonly TimeSheet[];
}

/** Says which sheets were exported, and which of them have another status since, so that the file may have other hours. */
function exportBadges(exports: readonly RecordOf<'sheet-exports.time-sheets-export'>[]): Map<string, string> {
  const badges = new Map<string, string>();
  const files = exports.filter(({ status }) => status !== 'not_processed');

  for (const { createdAt, timeSheets } of sortBy(files, 'createdAt'))
    for (const { id, timeSheetStatusChanges: changes } of timeSheets) {
      const isChanged = changes.some(({ changedAt }) => createdAt && changedAt && changedAt > createdAt);
      badges.set(id, isChanged ? 'Changed since Export' : 'Exported');
    }

  return badges;
}

/** Exports the ticked sheets with one of the branch's formatters, and lists the files that have any of them. */
export const SheetExports = observer(function SheetExports({ brokerId, timeSheets }: Props) {
  const queryAll = useService(QueryAll);
  const selection = useRowSelection<TimeSheet>();
  const [newest, setNewest] = useState<Export>();
  const ids = timeSheets.map(({ id }) => id).join(',');
  const exported = useComputedTask([ids, newest?.id], function* (): Flow<Map<string, string>> {
    if (!ids) return new Map();

    return exportBadges(
      yield* queryAll.perform('sheet-exports.time-sheets-export', {
        filter: { organization: `Broker|${brokerId}`, timeSheets: ids },
        include: 'time-sheets.time-sheet-status-changes',
      }),
    );
  });
  // If a colleague exports these sheets too, the hours would be paid twice.
  useRefreshWhileShown(exported);
  const selected = timeSheets.filter((sheet) => selection.has(sheet));
  const unapprovedCount = selected.filter(({ status }) => status !== 'approved').length;
  const exportedCount = selected.filter(({ id }) => exported.value?.has(id)).length;
  const areAllSelected = selected.length > 0 && selected.length === timeSheets.length;

  return (
    <div className="grid grid-cols-1 gap-4">
      <Card
        title="New Export"
        subtitle={joinPresent(
          [
            `${countOf(selected.length, 'time sheet')} selected`,
            `${unapprovedCount} not approved`,
            exportedCount > 0 && `${exportedCount} exported already`,
          ],
          ', ',
        )}
      >
        <NewExport
          modelName="time-sheets-export"
          formatterType="TimeSheetsExportFormatter"
          selectedResources={selected}
          afterSave={setNewest}
          brokerId={brokerId}
          empty={{
            title: 'No formatter for time sheets',
            description: 'The branch writes one to say what the file looks like.',
          }}
        />
      </Card>
      <FailedPart from={exported} />
      <DataTable
        title="Time Sheets"
        rows={timeSheets}
        emptyText="None of these has a time sheet yet"
        actions={
          <Btn size="sm" onClick={() => (areAllSelected ? selection.clear() : selection.tick(timeSheets))}>
            {areAllSelected ? 'Select None' : 'Select All'}
          </Btn>
        }
        columns={[
          tickColumn({ selection, nameOf: (sheet) => sheet.subjectName }),
          { header: 'Name', value: (sheet) => sheet.subjectName },
          { header: 'Start', value: (sheet) => sheet.startAt, zone: zoneOf },
          {
            header: 'Hours',
            type: 'number',
            value: (sheet) => sheet.durationMinutes / 60,
            format: { precision: 2 },
            total: (sheets) => sumBy(sheets.filter(countsInTotals), 'durationMinutes') / 60,
          },
          {
            header: 'Status',
            value: (sheet) => sheet.status,
            cell: (sheet) => {
              const badge = exported.value?.get(sheet.id);

              return (
                <>
                  <StatusBadge status={sheet.status} /> {badge && <Badge>{badge}</Badge>}
                </>
              );
            },
          },
        ]}
      />
      {timeSheets.length > 0 && (
        <Exports
          modelName="time-sheets-export"
          brokerId={brokerId}
          resourceIds={timeSheets.map(({ id }) => id)}
          newest={newest}
        />
      )}
    </div>
  );
});
