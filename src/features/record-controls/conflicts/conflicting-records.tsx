import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { type Conflict, conflictInError } from '@lib/labels/conflict-in-error';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { ErrorDetails, type RefusalText } from '@ui/errors/error-details';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

type InTheWay = RecordOf<Conflict['type']>;

/** Shows the bookings or time sheets that a refusal names. */
export class ConflictDetails extends ErrorDetails {
  override of(error: RefusalText): ReactNode {
    const conflict = conflictInError(error);

    return conflict && <ConflictingRecords {...conflict} />;
  }
}

const ConflictingRecords = observer(function RecordsOfConflict({ type, ids }: Conflict): ReactNode {
  const queryAll = useService(QueryAll);
  const formatWhen = useFormatWhen();

  const loading = useComputedTask({ type, id: ids.join(',') }, function* (wanted): Flow<InTheWay[]> {
    return yield* queryAll.perform(wanted.type, {
      filter: { id: wanted.id },
      include: wanted.type === 'time-sheet' ? 'subject' : 'resource,job-production-plan',
    });
  });

  const factsOf = (record: InTheWay) =>
    'crewType' in record
      ? [record.resource?.nickname, record.jobProductionPlan?.formattedJobName, record.timingEffective]
      : [
          record.subjectName,
          joinPresent(
            [record.startAt, record.endAt].map((at) => formatWhen(at, { timeZone: zoneOf(record) })),
            ' to ',
          ),
        ];

  // The refusal itself is on the screen already, so a failure here needs no notice.
  if (loading.errors.length > 0) return null;

  return loading.value?.map((record) => (
    <span
      key={record.id}
      className="mt-1 block border-l-2 border-line-strong pl-2 text-sm font-normal wrap-break-word"
    >
      {joinPresent(factsOf(record), ' · ')}
    </span>
  ));
});
