import { useViewState } from '@core/views/use-view-state';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';
import { AcknowledgementWait, type AwaitedShift, RefusalWait } from './answer-wait';

export const AcknowledgementStatus = observer(function AcknowledgementStatus(
  props: AwaitedShift & { driverId: Maybe<string> },
) {
  const { acknowledgement } = useViewState(AcknowledgementWait, props);
  const formatWhen = useFormatWhen();

  return acknowledgement ? (
    <span className="inline-flex flex-wrap items-center gap-x-2">
      <Badge tone="green">Acknowledged</Badge>
      <span className="text-xs text-ink-muted">{formatWhen(acknowledgement.createdAt)}</span>
    </span>
  ) : (
    <Badge tone="yellow">Not acknowledged</Badge>
  );
});

/** Lists the drivers who have refused the shift, with their reasons. Draws nothing if there are none. */
export const RefusalStatus = observer(function RefusalStatus(props: AwaitedShift) {
  const { refusals } = useViewState(RefusalWait, props);
  const formatWhen = useFormatWhen();

  return refusals.map(({ id, driver, createdAt, comment }) => (
    <p key={id} className="min-w-0 wrap-anywhere">
      <span className="font-medium text-danger-ink">Refused by {driver?.name ?? 'a driver'}</span>{' '}
      <span className="text-ink-muted">{formatWhen(createdAt)}</span>
      {comment && <span className="block">{comment}</span>}
    </p>
  ));
});
