import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { LeftOutNotice } from '@features/record-controls/also-waiting/left-out-notice';
import { addDays, type Day } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { countOf } from '@lib/text/pluralize';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { observer } from 'mobx-react-lite';
import { type Requirement, takesTimeSheets } from './crew-sheets';

const DAYS = 14;

interface Props {
  /** The first day that the list shows. */
  before: Day;
  load: (days: DayRange) => Flow<Requirement[]>;
  onShow: (firstDay: Day, lastDay: Day) => void;
}

/** Says how many time sheets of earlier days are missing, because the list itself begins with today. */
export const MissingSheets = observer(function MissingSheets({ before, load, onShow }: Props) {
  const lastDay = addDays(before, -1);

  const loading = useComputedTask(before, () => load({ startOn: addDays(before, -DAYS), endOn: lastDay }));
  const missing = (loading.value ?? []).filter(
    ({ timeSheet, jobProductionPlan: plan }) =>
      !timeSheet && plan && takesTimeSheets(plan) && !isCalledOff(plan),
  );
  const [firstDay] = missing.flatMap(({ startOnEffective }) => startOnEffective ?? []).toSorted();
  if (!firstDay) return null;

  return (
    <LeftOutNotice onShow={() => onShow(firstDay, lastDay)}>
      {countOf(missing.length, 'time sheet')} of earlier days {missing.length === 1 ? 'is' : 'are'} missing.
    </LeftOutNotice>
  );
});
