import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Exports } from '@features/record-controls/exports/exports';
import type { Export } from '@features/record-controls/exports/formatted-file';
import { NewExport } from '@features/record-controls/exports/new-export';
import { countOf } from '@lib/text/pluralize';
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

/** Exports the ticked sheets with one of the branch's formatters, and lists the files that have any of them. */
export const SheetExports = observer(function SheetExports({ brokerId, timeSheets }: Props) {
  const queryAll = useService(QueryAll);
  const selection = useRowSelection<TimeSheet>();
  const [newest, setNewest] = useState<Export>();
  const ids = timeSheets.map(({ id }) => id).join(',');
  const exported = useComputedTask([ids, newest?.id], function* (): Flow<readonly TimeSheet[]> {
    if (!ids) return [];

    return yield* queryAll.perform('time-sheet', {
      filter: { id: ids },
      meta: { 'time-sheet': 'has_processed_exports' },
    });
  });
  const selected = timeSheets.filter((sheet) => selection.has(sheet));
  const unapprovedCount = selected.filter(({ status }) => status !== 'approved').length;
  const areAllSelected = selected.length > 0 && selected.length === timeSheets.length;

  return (
    <div className="grid grid-cols-1 gap-4">
      <Card
        title="New Export"
        subtitle={`${countOf(selected.length, 'time sheet')} selected, ${unapprovedCount} not approved`}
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
            total: 'sum',
          },
          {
            header: 'Status',
            value: (sheet) => sheet.status,
            cell: (sheet) => (
              <>
                <StatusBadge status={sheet.status} />{' '}
                {sheet.meta.has_processed_exports && <Badge>Exported</Badge>}
              </>
            ),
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
