import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { formatShiftStart } from '../format-shift-start';
import { ShiftTitle } from '../shift-summary';
import { loadAcceptedShifts } from './load-accepted-shifts';
import { useRefreshWhileShown } from './use-refresh-while-shown';

type TimeCard = RecordOf<'time-card'>;

const INCLUDE: Query['include'] = [
  {
    'service-type-unit-of-measure-quantities.service-type-unit-of-measure': [
      'service-type',
      'unit-of-measure',
    ],
  },
  { 'tender-job-schedule-shift': ['trailer', 'tractor', 'job-schedule-shift'] },
  'trucker',
  'driver',
];

export const ShiftTimeCardsView = observer(function ShiftTimeCardsView({
  plan,
}: {
  plan: RecordOf<'job-production-plan'>;
}) {
  const queryAll = useService(QueryAll);

  const timeCards = useComputedTask(plan, function* (): Flow<readonly TimeCard[]> {
    const ids = (yield* loadAcceptedShifts(plan)).map(({ id }) => id);
    if (ids.length === 0) return [];

    return yield* queryAll.perform('time-card', {
      filter: { 'tender-job-schedule-shift': ids.join(',') },
      sort: 'start-at',
      include: INCLUDE,
    });
  });
  useRefreshWhileShown(timeCards);

  return (
    <LoadedList
      aria-label="Time cards"
      from={timeCards}
      shouldAnimate={false}
      empty={{ icon: 'time-card', title: 'No time cards yet', isCompact: true }}
    >
      {(card) => (
        <ListItem
          title={
            <ShiftTitle
              start={joinPresent(
                [card.startAt, card.endAtDate].map((at) => formatShiftStart(at, plan)),
                ' – ',
              )}
            >
              {joinPresent(
                [card.trucker?.companyName, card.driver?.name, card.tenderJobScheduleShift?.trailer?.number],
                ' · ',
              )}
            </ShiftTitle>
          }
          subtitle={quantitiesOf(card)}
          aside={<StatusBadge status={card.status} />}
        />
      )}
    </LoadedList>
  );
});

function quantitiesOf(card: TimeCard): string {
  return card.serviceTypeUnitOfMeasureQuantities
    .map(({ quantity, serviceTypeUnitOfMeasure: unit }) =>
      joinPresent([unit?.name, formatNumber(quantity, { format: '0,0.[00]' })], ': '),
    )
    .join(' · ');
}
