import { useService } from '@core/services/use-service';
import { wireTypeOf } from '@core/store/names';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { Masking } from '@data/masking/masking';
import { Fetch } from '@data/persistence/fetch';
import { trySave } from '@data/persistence/try-save';
import { resourcePath } from '@data/server/server';
import type { VersionChange } from '@features/plans/activity/version-change';
import { formatKey } from '@lib/labels/key-labels';
import { sortBy } from '@lib/lists/sort-by';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { IncidentMetadata } from '@records/incidents/incident-metadata';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card, CardBody, CardSubheading } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadingRows } from '@ui/loading/loading-rows';
import { loadingProps } from '@ui/selects/loading-props';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import type { IncidentProps } from './incident-props';

export const StatusCard = observer(function StatusCard({ incident }: IncidentProps) {
  const fetch = useService(Fetch);
  const masking = useService(Masking);
  const { statuses, metadata } = useService(IncidentMetadata);
  const formatDateTime = useFormatDateTime();
  const { branchTimeZoneId: timeZone } = useService(NavHierarchy);

  const history = useComputedTask(incident, function* ({ modelName, id }): Flow<VersionChange[]> {
    const type = wireTypeOf(modelName);
    const { data } = yield* fetch.get(resourcePath(type, id), {
      fields: { [type]: 'id' },
      meta: { [type]: 'version_changes' },
    });
    const { version_changes: edits = [] } = masking.shownMeta([data].flat()[0]?.meta ?? {}) as {
      version_changes?: readonly VersionChange[];
    };

    return sortBy(
      edits.filter(({ changes }) => changes?.status),
      ({ at }) => Date.parse(at ?? ''),
    );
  });

  const changeStatusTask = useTask({ policy: 'enqueue' }, function* (status: string) {
    if (incident.status === status) return;

    if (yield* trySave(incident, { status }, { successMessage: `Incident status changed to ${status}` }))
      history.retry();
  });

  return (
    <Card>
      <CardBody>
        <Select<string>
          label="Status"
          {...loadingProps(metadata)}
          value={incident.status}
          selectedLabel={formatKey(incident.status)}
          options={keyOptions(statuses)}
          isDisabled={!incident.isEditable}
          onChange={changeStatusTask.start}
        />
      </CardBody>
      {history.isLoading && !history.value && (
        <CardBody>
          <LoadingRows count={1} />
        </CardBody>
      )}
      {!!history.value?.length && (
        <>
          <CardSubheading title="Status Change History" />
          <List aria-label="Status Change History" size="xs">
            {history.value.map(({ id, at, user, changes }) => (
              <ListItem
                key={id}
                leading={<StatusBadge status={String(changes?.status?.[1])} />}
                subtitle={`${user ? `by ${user.name ?? 'somebody'}` : 'automatically'} at ${formatDateTime(at, 'LLLL', { timeZone })}`}
              />
            ))}
          </List>
        </>
      )}
    </Card>
  );
});
