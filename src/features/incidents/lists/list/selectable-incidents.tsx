import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { countOf } from '@lib/text/pluralize';
import { IncidentMetadata } from '@records/incidents/incident-metadata';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { SelectAllBox } from '@ui/selection/select-all-box';
import { SelectBox } from '@ui/selection/select-box';
import { useRowSelection } from '@ui/selection/use-row-selection';
import { loadingProps } from '@ui/selects/loading-props';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { LoadMore } from '@ui/states/load-more';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { IncidentRow } from './incident-row';

/** Draws only some rows, and more as the user scrolls. A whole year is loaded, because the summary counts it. */
const ROWS_AT_A_TIME = 50;

interface Props {
  incidents: readonly ReportIncident[];
  actions?: ReactNode;
}

/** Lists incidents. The user can select several and change their status together. */
export const SelectableIncidents = observer(function SelectableIncidents({ incidents, actions }: Props) {
  const { statuses, metadata } = useService(IncidentMetadata);
  const queryAll = useService(QueryAll);
  const [rowCount, setRowCount] = useState(ROWS_AT_A_TIME);
  const selection = useRowSelection<ReportIncident>();
  const [status, setStatus] = useState<string | null>(null);

  const selected = selection.among(incidents);

  const changeTask = useTask({ policy: 'drop' }, function* () {
    if (!status) return;

    yield* toTheEnd(queryAll, function* () {
      const shown = asShown(selected, ({ status: before }) => before);
      const changed = yield* recheck(queryAll, shown, {
        noun: 'incident',
        load: (ids) => queryAll.byIds('incident.report.incident', ids),
        whyNot: ({ status: now }, before) => now !== before && now,
      });
      if (changed.length === 0) return;

      yield* trySave(
        changed,
        { status },
        { successMessage: `${countOf(changed.length, 'incident')} changed` },
      );
    });
    // Refused incidents have their old status, so they stay selected for another try.
    selection.untick(selected.filter((incident) => incident.status === status));
  });

  return (
    <Card title={countOf(incidents.length, 'incident')} actions={actions}>
      <div className="flex min-h-12 flex-wrap items-center gap-2 px-gutter py-1.5">
        <SelectAllBox selection={selection} items={incidents} className="mr-auto" />
        {selected.length > 0 && (
          <>
            <Select<string>
              label="New status"
              isLabelHidden
              blankLabel="Change to…"
              size="sm"
              className="w-40"
              {...loadingProps(metadata)}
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
            leading={<SelectBox selection={selection} item={incident} name={incident.title} />}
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
