import { useService } from '@core/services/use-service';
import { formatKey } from '@lib/labels/key-labels';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { IncidentMetadata } from '@records/incidents/incident-metadata';
import { incidentTypeLabel } from '@records/incidents/incident-title';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { Card } from '@ui/cards/card';
import { useMedia } from '@ui/layout/use-media';
import { Loaded } from '@ui/states/loaded';
import { Table } from '@ui/tables/table';
import { Cell, HeaderCell, PINNED, PINNED_GROUND, Row, TableHeader } from '@ui/tables/table-parts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { type Condition, isSameFilter, meets, type SummaryFilter } from './summary-filters';

const GROUPS = [
  { value: 'kind', label: 'Kind' },
  { value: 'severity', label: 'Severity' },
  { value: 'status', label: 'Status' },
] as const;

type Group = (typeof GROUPS)[number]['value'];

const STOPPED_WORK: Condition = ['didStopWork', true];

interface Props {
  incidents: readonly ReportIncident[];
  selected?: readonly SummaryFilter[];
  onPress: (cell: SummaryFilter) => void;
}

/** Counts incidents by type. Kinds, severities and statuses that no incident has get no column. */
export const IncidentsSummaryTable = observer(function IncidentsSummaryTable({
  incidents,
  selected = [],
  onPress,
}: Props) {
  const { metadata, kindsByType, severities, statuses } = useService(IncidentMetadata);
  const { isXs } = useMedia();
  const [groups, setGroups] = useState<Group[]>(isXs ? [] : ['kind', 'severity', 'status']);

  const values = {
    kind: uniq(compact(Object.values(kindsByType)).flat()),
    severity: severities,
    status: statuses,
  };
  const countedColumns = GROUPS.filter(({ value }) => groups.includes(value))
    .flatMap(({ value: group }) => values[group].map((value): Condition => [group, value]))
    .filter((column) => incidents.some((incident) => meets(incident, column)));
  const columns = [...countedColumns, STOPPED_WORK];

  const cellClass = (index: number) =>
    cn('px-1!', columns[index]?.[0] !== columns[index - 1]?.[0] && 'border-l');
  const filterButton = (cell: SummaryFilter, content: ReactNode, label?: string) => (
    <button
      type="button"
      aria-label={label}
      aria-pressed={selected.some((filter) => isSameFilter(filter, cell))}
      data-tone="yellow"
      className="min-h-control-xs min-w-8 cursor-pointer rounded-control px-1.5 hover:bg-pressed aria-pressed:bg-tone-soft aria-pressed:text-tone-ink aria-pressed:ring aria-pressed:ring-tone-line"
      onClick={() => onPress(cell)}
    >
      {content}
    </button>
  );
  const heading = (column: Condition, index: number) => (
    <HeaderCell
      key={column.join()}
      rowSpan={column === STOPPED_WORK ? 2 : undefined}
      align="center"
      className={cn('whitespace-normal', cellClass(index))}
    >
      {filterButton([column, null], headingOf(column))}
    </HeaderCell>
  );

  return (
    <Card
      title="Summary"
      subtitle="Press a figure to list its incidents"
      actions={
        <BtnGrp
          aria-label="Columns"
          size="sm"
          multipleChoice
          options={GROUPS}
          selected={groups}
          onSelect={setGroups}
        />
      }
    >
      <Loaded from={metadata}>
        {() => (
          <Table aria-label="Incidents by type" size="sm" hasPinnedColumn>
            <TableHeader>
              <tr>
                <HeaderCell rowSpan={2}>Type</HeaderCell>
                {GROUPS.map(({ value, label }) => {
                  const columnCount = countedColumns.filter(([attribute]) => attribute === value).length;

                  return (
                    columnCount > 0 && (
                      <HeaderCell
                        key={value}
                        scope="colgroup"
                        colSpan={columnCount}
                        align="center"
                        className="border-l"
                      >
                        {label}
                      </HeaderCell>
                    )
                  );
                })}
                {heading(STOPPED_WORK, countedColumns.length)}
                <HeaderCell rowSpan={2} align="center" className={cn('border-l', PINNED)}>
                  Total
                </HeaderCell>
              </tr>
              <tr>{countedColumns.map(heading)}</tr>
            </TableHeader>
            <tbody>
              {[...groupToMap(incidents, (incident) => incident.recordSchema.resource)].map(
                ([type, ofType]) => {
                  const row: Condition = ['type', type];
                  const name = incidentTypeLabel(type);
                  const total = ofType.filter(({ status }) => statuses.includes(status ?? '')).length;

                  return (
                    <Row key={type}>
                      <Cell className="font-medium">{filterButton([null, row], name)}</Cell>
                      {columns.map((column, index) => {
                        const count = ofType.filter((incident) => meets(incident, column)).length;

                        return (
                          <Cell
                            key={column.join()}
                            type="number"
                            value={count}
                            align="center"
                            className={cellClass(index)}
                          >
                            {(count > 0 || column === STOPPED_WORK) &&
                              filterButton([column, row], count, `${name}, ${headingOf(column)}: ${count}`)}
                          </Cell>
                        );
                      })}
                      <Cell
                        type="number"
                        value={total}
                        align="center"
                        className={cn('border-l font-semibold', PINNED, PINNED_GROUND)}
                      >
                        {filterButton([null, row], total, `${name}, Total: ${total}`)}
                      </Cell>
                    </Row>
                  );
                },
              )}
            </tbody>
          </Table>
        )}
      </Loaded>
    </Card>
  );
});

function headingOf([attribute, value]: Condition): string {
  return attribute === 'didStopWork' ? 'Stopped Work' : formatKey(String(value));
}
