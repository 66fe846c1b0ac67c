import { addDays, type Day } from '@lib/dates/day';
import { Btn } from '../buttons/btn';
import { BtnWell } from '../buttons/btn-well';
import { DateInput } from './date-input';

/** Chooses a week, by any of its days. Buttons go one week back or on. */
export function WeekStepper({ value, onChange }: { value: Day; onChange: (day: Day) => void }) {
  return (
    <BtnWell className="flex-nowrap">
      <Btn icon="chevron-left" aria-label="Previous week" onClick={() => onChange(addDays(value, -7))} />
      <DateInput label="Week of" isLabelHidden className="w-44" value={value} onChange={onChange} />
      <Btn icon="chevron-right" aria-label="Next week" onClick={() => onChange(addDays(value, 7))} />
    </BtnWell>
  );
}
