import { formatNumber } from '@lib/numbers/format-number';
import type { TimeCard } from '@records/time-cards/time-card';
import type { FormController } from '@ui/forms/form-controller';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import type { QuantityLine } from '../card-financials/quantity-lines';

/** The lines that the server calculates. The driver can only overrule them. The first match counts. */
const CALCULATED = [
  { flag: 'isTransportationTravelHour', suffix: 'hours', basis: 'the planned travel' },
  { flag: 'isOvertimeHour', suffix: 'hours', basis: "the shift's overtime threshold" },
  { flag: 'isTransportationUnloadedTrips', suffix: 'trips', basis: "the shift's trips" },
] as const;

interface Props {
  form: FormController<TimeCard, boolean>;
  line: QuantityLine;
}

export const QuantityField = observer(function QuantityField({ form, line }: Props) {
  const { label } = line;
  const calculated = CALCULATED.find(({ flag }) => line[flag]);

  const { hoursOfTimes } = form.model;

  if (line.isQuantityDelegatedToTimeCardTruckerTotalMinutes) {
    return (
      <NumberInput
        label={label}
        value={hoursOfTimes}
        onChange={() => {}}
        isDisabled
        hint="Follows from the times."
      />
    );
  }

  const isDisabled = form.isSubmitting || (!line.isNew && !line.userCanMutate);
  if (!calculated)
    return (
      <NumberInput
        {...form.fieldOf(line, 'quantity', { label })}
        isDisabled={isDisabled}
        hint={
          line.takesHoursOfTimes &&
          `Leave it blank to go by the times${hoursOfTimes === null ? '' : ` (${hoursOfTimes})`}.`
        }
      />
    );

  const known =
    line.calculatedQuantity == null ? '' : ` (${formatNumber(line.calculatedQuantity, { precision: 2 })})`;

  return (
    <NumberInput
      {...form.fieldOf(line, 'explicitQuantity', { label })}
      isDisabled={isDisabled}
      suffix={calculated.suffix}
      hint={`Leave it blank to go by ${calculated.basis}${known}.`}
    />
  );
});
