import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { pollUntil } from '@data/polling/poll-until';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';

const POLL_INTERVAL_MS = 5000;

interface Props {
  generation: RecordOf<'invoice-generation'>;
  onCompleted: () => void;
}

class Follower extends ViewState<Props> {
  override setUp(): void {
    this.fetchStatus.start();
  }

  readonly fetchStatus = task(this, { policy: 'drop' }, function* (): Flow {
    yield* pollUntil(this, this.props.generation, {
      every: POLL_INTERVAL_MS,
      until: ({ completedAt }) => Boolean(completedAt),
    });
    this.props.onCompleted();
  });
}

export const GenerationRow = observer(function GenerationRow(props: Props) {
  const { fetchStatus } = useViewState(Follower, props);
  const { timeCardIds, createdAt, completedAt, note, generationErrors, statusColor } = props.generation;
  const formatDateTime = useFormatDateTime();

  return (
    <ListItem
      title={`Invoices for ${countOf(timeCardIds?.length ?? 0, 'time card')}`}
      subtitle={joinPresent([`Started ${formatDateTime(createdAt, 'LT')}`, note, ...generationErrors], ' · ')}
      aside={
        completedAt ? (
          <Badge tone={statusColor}>
            {props.generation.status === 'failed' ? 'Failed' : 'Completed'}{' '}
            {formatDateTime(completedAt, 'LT')}
          </Badge>
        ) : (
          <Badge tone="blue">{fetchStatus.isRunning ? 'Generating…' : 'Not known'}</Badge>
        )
      }
    />
  );
});
