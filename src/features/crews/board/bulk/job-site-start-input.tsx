import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import type { TimeOfDay } from '@lib/dates/time-of-day';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { AlertBox } from '@ui/alerts/alert-box';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import { planClocks } from './plan-clocks';
import { describeOtherDays, firstStartOf, jobSiteDayOn } from './plan-times';

interface Props {
  label: string;
  hint?: string;
  isClearable?: boolean;
  plans: readonly CrewPlan[];
  value: TimeOfDay | null;
  onChange: (time: TimeOfDay | null) => void;
}

/** Says that this time moves only the crew. Otherwise, the user would think that the trucks come later, too. */
export const JobSiteStartInput = observer(function JobSiteStartInput({ plans, hint, ...props }: Props) {
  const { objects } = useCrewBoard();
  const trucked = props.value ? plans.filter((plan) => objects.of(plan).uncancelledShifts.length > 0) : [];
  const otherDays = describeOtherDays(plans, (plan) => jobSiteDayOn(plan, props.value));

  return (
    <>
      <TimeOfDayInput
        {...props}
        near={firstStartOf(plans)}
        hint={joinPresent([hint, planClocks(plans), otherDays], ' ')}
      />
      {trucked.length > 0 && (
        <AlertBox>
          The trucks of {countOf(trucked.length, 'plan')} keep their times. To move them too, use Change
          Schedule on each card.
        </AlertBox>
      )}
    </>
  );
});
