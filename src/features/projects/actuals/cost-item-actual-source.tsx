import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { useOpens } from '@features/shell/links/use-opens';
import { formatKey } from '@lib/labels/key-labels';
import { titleize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { Icon } from '@ui/icons/icon';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';

type CostActual = RecordOf<'project-phase-cost-item-actual'>;

interface Source {
  kind: 'time-sheet' | 'time-card' | 'material-transaction';
  id: Maybe<string>;
  resourceName: Maybe<string>;
  status?: Maybe<string>;
}

function* sourceOf(actual: CostActual): Flow<Source | undefined> {
  const allocation = yield* actual.load('costCodeAllocation');

  if (allocation?.isA('time-sheet-cost-code-allocation')) {
    yield* allocation.reload({ include: 'time-sheet,time-sheet.subject' });

    const subject = allocation.model?.subject;
    const requirement = subject?.isA('crew-requirement') ? subject : undefined;
    if (requirement) yield* requirement.reload({ include: 'resource' });

    return {
      kind: 'time-sheet',
      id: allocation.model?.id,
      resourceName: joinPresent([requirement?.resource?.nickname, requirement?.resource?.externalId], ' | '),
    };
  }

  if (allocation?.isA('time-card-cost-code-allocation')) {
    yield* allocation.reload({ include: 'time-card,time-card.driver,time-card.trailer' });
    const card = allocation.model;

    return {
      kind: 'time-card',
      id: card?.id,
      resourceName: joinPresent([card?.driver?.name, card?.trailer?.number], ' | '),
    };
  }

  if (allocation?.isA('material-transaction-cost-code-allocation')) {
    yield* allocation.reload({ include: 'material-transaction,material-transaction.material-type' });
    const ticket = allocation.model;

    return {
      kind: 'material-transaction',
      id: ticket?.id,
      resourceName: ticket?.materialType?.displayName,
      status: ticket?.status,
    };
  }

  return undefined;
}

/**
 * Shows the time sheet, time card or ticket from which a cost comes. Each loads only when the user points at it, because a table
 * has hundreds.
 */
export const CostItemActualSource = observer(function CostItemActualSource({
  actual,
}: {
  actual: CostActual;
}) {
  const fetchSource = useTask({ policy: 'drop', captureErrors: true }, () => sourceOf(actual));
  const source = fetchSource.lastValue;

  if (source?.id) return <SourceLink source={source} />;

  if (actual.costCodeAllocationId === null) return <span className="text-ink-subtle">Entered by hand</span>;

  const start = () => fetchSource.start();

  return (
    <Btn
      variant="ghost"
      size="xs"
      icon="link"
      className="-ml-2 max-w-none"
      isPending={fetchSource.isRunning}
      onHoverStart={start}
      onFocus={start}
      onClick={start}
    >
      Load Link
      {fetchSource.serverErrors.length > 0 && <span className="text-danger-ink"> (failed)</span>}
    </Btn>
  );
});

const SourceLink = observer(function SourceLink({
  source: { kind, id, resourceName, status },
}: {
  source: Source;
}) {
  const text = joinPresent([resourceName, `(${titleize(formatKey(kind))})`, status], ' ');

  return useOpens(kind) ? (
    <TextLink to="browse.jump-to" query={{ toResource: kind, toResourceId: id }}>
      <Icon name="link" size="sm" className="mr-1 inline" />
      {text}
    </TextLink>
  ) : (
    text
  );
});
