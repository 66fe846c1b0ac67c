import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { pollUntil } from '@data/polling/poll-until';
import { Store } from '@data/store/store';
import { invoiceLink } from '@features/time-cards/card-lists/invoice-link';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { ListItem } from '@ui/lists/list-item';
import { TextLink } from '@ui/navigation/text-link';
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
  const store = useService(Store);
  const cards = compact(
    (timeCardIds ?? []).map((id) => store.peek('time-card.approvals.time-card', String(id))),
  );

  return (
    <ListItem
      title={joinPresent(
        [
          `Invoices for ${countOf(timeCardIds?.length ?? 0, 'time card')}`,
          ...uniq(cards.map(({ trucker }) => trucker?.companyName)),
        ],
        ' · ',
      )}
      subtitle={joinPresent([`Started ${formatDateTime(createdAt, 'LT')}`, note, ...generationErrors], ' · ')}
      actions={
        completedAt &&
        uniq(cards.flatMap(({ standingInvoices }) => standingInvoices)).map((invoice) => (
          <TextLink key={invoice.clientId} {...invoiceLink(invoice, 'broker')}>
            #{invoice.id}
          </TextLink>
        ))
      }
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
