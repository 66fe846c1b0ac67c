import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { addDays, type Day } from '@lib/dates/day';
import { countOf } from '@lib/text/pluralize';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { type Requirement, takesTimeSheets } from './crew-sheets';

const DAYS = 14;

interface Props {
  /** The first day on show. */
  before: Day;
  findCustomerIds: () => Flow<string[]>;
  onShow: (firstDay: Day, lastDay: Day) => void;
}

/** Whose hours of earlier days nobody has entered. The list itself begins with today. */
export const MissingSheets = observer(function MissingSheets({ before, findCustomerIds, onShow }: Props) {
  const queryAll = useService(QueryAll);
  const lastDay = addDays(before, -1);

  const loading = useComputedTask(before, function* (): Flow<Requirement[]> {
    const customerIds = yield* findCustomerIds();
    if (customerIds.length === 0) return [];

    const query = {
      filter: {
        customer: customerIds.join(','),
        'is-expecting-time-sheet': true,
        'has-resource': true,
        'start-on-effective-min': addDays(before, -DAYS),
        'start-on-effective-max': lastDay,
      },
      include: 'job-production-plan,time-sheet',
    };
    return [
      ...(yield* queryAll.perform('labor-requirement', query)),
      ...(yield* queryAll.perform('equipment-requirement', query)),
    ];
  });
  const missing = (loading.value ?? []).filter(
    ({ timeSheet, jobProductionPlan }) => !timeSheet && takesTimeSheets(jobProductionPlan),
  );
  const [firstDay] = missing.flatMap(({ startOnEffective }) => startOnEffective ?? []).toSorted();
  if (!firstDay) return null;

  return (
    <AlertBox tone="blue" size="sm">
      {countOf(missing.length, 'time sheet')} of earlier days {missing.length === 1 ? 'is' : 'are'} missing.{' '}
      <Btn size="sm" onClick={() => onShow(firstDay, lastDay)}>
        Show
      </Btn>
    </AlertBox>
  );
});
