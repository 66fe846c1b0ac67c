import { useService } from '@core/services/use-service';
import { settled } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { addDays } from '@lib/dates/day';
import { useReadersToday } from '@ui/dates/use-today';
import { observer } from 'mobx-react-lite';
import { CardGaps } from './card-gaps';
import { SHIFT_META } from './card-query';
import { statusFilterOf } from './status-selection';

const INCLUDES = [
  'broker',
  'customer',
  'job-schedule-shift',
  'tender-job-schedule-shift',
  'accepted-customer-tender-job-schedule-shift',
  'service-type-unit-of-measure-quantities',
];

interface Props {
  /** The organization that is about to be billed. */
  of: { type: 'broker' | 'customer' | 'trucker'; id: string };
}

/** A month is billed some days after its end, so this looks back further than a month. */
const DAYS_BACK = 45;

/**
 * Shows the branch what is missing on approved cards that have no invoice yet. Leaves out older cards: they were in earlier
 * runs, or are never billed.
 */
export const UnbilledGaps = observer(function UnbilledGaps({ of }: Props) {
  const queryAll = useService(QueryAll);
  const firstDay = addDays(useReadersToday(), -DAYS_BACK);

  const unbilled = useComputedTask([of.type, of.id], function* ([type, id]) {
    const query = {
      filter: { [type]: id, ...statusFilterOf(['approved']), 'shift-date-min': firstDay },
      sort: 'start-at',
      include: INCLUDES,
      meta: SHIFT_META,
    };

    // The page does not wait for this, so it may take long. If it fails, nothing is shown.
    const outcome = yield* settled(queryAll.perform('time-card.approvals.time-card', query));
    return outcome.state === 'succeeded' ? outcome.value : [];
  });

  return <CardGaps cards={unbilled.value ?? []} />;
});
