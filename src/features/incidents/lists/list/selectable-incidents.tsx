import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { toggled } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import { IncidentMetadata } from '@records/incidents/incident-metadata';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { Checkbox } from '@ui/inputs/checkbox';
import { List } from '@ui/lists/list';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { LoadMore } from '@ui/states/load-more';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { IncidentRow } from './incident-row';

/** A year's incidents are all loaded, for the summary, but drawn only as they are scrolled to. */
const ROWS_AT_A_TIME = 50;

interface Props {
  incidents: readonly ReportIncident[];
  actions?: ReactNode;
}

/** The list, in which several incidents can be given one status. */
export const SelectableIncidents = observer(function SelectableIncidents({ incidents, actions }: Props) {
  const { statuses } = useService(IncidentMetadata);
  const [rowCount, setRowCount] = useState(ROWS_AT_A_TIME);
  const [ticked, setTicked] = useState<readonly ReportIncident[]>([]);
  const [status, setStatus] = useState<string | null>(null);

  // What a filter has hidden since it was ticked is left alone.
  const selection = ticked.filter((incident) => incidents.includes(incident));

  const changeTask = useTask({ policy: 'drop' }, function* () {
    if (!status) return;

    yield* trySave(
      selection,
      { status },
      { force: true, successMessage: `${countOf(selection.length, 'incident')} changed` },
    );
    // Those that were refused have their old status again, and stay selected for another try.
    setTicked(selection.filter((incident) => incident.status !== status));
  });

  return (
    <Card title={countOf(incidents.length, 'incident')} actions={actions}>
      <div className="flex min-h-12 flex-wrap items-center gap-2 px-gutter py-1.5">
        <Checkbox
          label={selection.length > 0 ? `${selection.length} selected` : 'Select all'}
          className="mr-auto"
          value={selection.length > 0 && selection.length === incidents.length}
          isIndeterminate={selection.length > 0 && selection.length < incidents.length}
          onChange={(isOn) => setTicked(isOn ? incidents : [])}
        />
        {selection.length > 0 && (
          <>
            <Select<string>
              label="New status"
              isLabelHidden
              blankLabel="Change to…"
              size="sm"
              className="w-40"
              options={keyOptions(statuses)}
              value={status}
              onChange={setStatus}
            />
            <Btn
              variant="primary"
              size="sm"
              isDisabled={!status}
              isPending={changeTask.isRunning}
              onClick={() => changeTask.start()}
            >
              Change Status
            </Btn>
          </>
        )}
      </div>

      <List aria-label="Incidents">
        {incidents.slice(0, rowCount).map((incident) => (
          <IncidentRow
            key={incident.id}
            incident={incident}
            link={incident.showLink}
            leading={
              <Checkbox
                label={`Select ${incident.title}`}
                isLabelHidden
                className="relative z-1"
                value={selection.includes(incident)}
                onChange={() => setTicked(toggled(selection, incident))}
              />
            }
          />
        ))}
      </List>
      <LoadMore
        key={rowCount}
        from={{
          hasMore: rowCount < incidents.length,
          isLoadingMore: false,
          loadMore: () => setRowCount(rowCount + ROWS_AT_A_TIME),
        }}
      />
    </Card>
  );
});
