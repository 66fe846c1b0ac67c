import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { Store } from '@data/store/store';
import { addDays, type Day, dayOf } from '@lib/dates/day';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { SessionUser } from '@session/user/session-user';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';

interface Props {
  branchId: string;
  /** The first day on show. */
  before: Day;
  onShow: (firstDay: Day, lastDay: Day) => void;
}

/** Says that cards of earlier days wait for the user's approval. Those that come late are in no usual choice of days. */
export const EarlierCards = observer(function EarlierCards({ branchId, before, onShow }: Props) {
  const store = useService(Store);
  const clock = useService(Clock);
  const lastDay = addDays(before, -1);

  const earliest = useComputedTask(
    {
      'approvable-by': useService(SessionUser).userId,
      broker: branchId,
      status: 'submitted',
      'shift-date-max': lastDay,
    },
    (filter) =>
      orIfFailed(
        store.query('time-card.status.time-card', { filter, sort: 'start-at', page: { limit: 1 } }),
        undefined,
      ),
  );
  const startAt = earliest.value?.[0]?.startAt;
  if (!startAt) return null;

  return (
    <AlertBox tone="blue" size="sm">
      Time cards of earlier days wait for your approval.{' '}
      <Btn size="sm" onClick={() => onShow(dayOf(startAt, readersZone(clock)), lastDay)}>
        Show
      </Btn>
    </AlertBox>
  );
});
