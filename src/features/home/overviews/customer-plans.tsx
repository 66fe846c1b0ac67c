import { AssociatedPlans } from '@features/plans/reports/associated-plans';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import type { OpenDayRange } from '@ui/dates/day-range';
import { useToday } from '@ui/dates/use-today';
import { observer } from 'mobx-react-lite';

interface Props {
  customerId: string;
  /** Today, while neither end is set. */
  range: OpenDayRange;
  onRangeChange: (range: OpenDayRange) => void;
}

export const CustomerPlans = observer(function CustomerPlans({ customerId, range, onRangeChange }: Props) {
  const today = useToday();
  const { startOn, endOn } = range;
  const isOpen = !startOn && !endOn;

  return (
    <AssociatedPlans
      modelName="customer"
      id={customerId}
      filters={{
        'start-on-min': isOpen ? today : startOn,
        'start-on-max': isOpen ? today : endOn,
        'is-template': false,
      }}
      actions={
        <DateRangeFilter
          label="Days"
          isLabelHidden
          size="sm"
          blankLabel="Today"
          value={range}
          onChange={onRangeChange}
          onClear={() => onRangeChange({ startOn: '', endOn: '' })}
        />
      }
    />
  );
});
