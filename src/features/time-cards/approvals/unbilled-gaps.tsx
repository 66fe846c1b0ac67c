import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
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
  /** Whose invoices they wait for. */
  of: { type: 'broker' | 'customer' | 'trucker'; id: string };
}

/** Names what the approved cards lack that no invoice bills yet. It is for the branch's people. */
export const UnbilledGaps = observer(function UnbilledGaps({ of }: Props) {
  const queryAll = useService(QueryAll);

  const unbilled = useComputedTask([of.type, of.id], function* ([type, id]) {
    const query = {
      filter: { [type]: id, ...statusFilterOf(['approved']) },
      sort: 'start-at',
      include: INCLUDES,
      meta: SHIFT_META,
    };

    return yield* orIfFailed(queryAll.perform('time-card.approvals.time-card', query), []);
  });

  return <CardGaps cards={unbilled.value ?? []} />;
});
