import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import type { TimeOfDay } from '@lib/dates/time-of-day';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { AlertBox } from '@ui/alerts/alert-box';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import { requirementsOf } from '../changes/plan-requirements';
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

/**
 * Says that this time does not move the trucks, nor people and machines with a start of their own. Otherwise, the user would think that
 * these come later, too.
 */
export const JobSiteStartInput = observer(function JobSiteStartInput({ plans, hint, ...props }: Props) {
  const { objects } = useCrewBoard();
  const trucked = plans.filter((plan) => objects.of(plan).uncancelledShifts.length > 0);
  const ownStarts = plans.flatMap(requirementsOf).filter(({ startAt }) => startAt);
  const names = uniq(ownStarts.map(({ resource }) => resource?.nickname ?? 'an open position'));
  const otherDays = describeOtherDays(plans, (plan) => jobSiteDayOn(plan, props.value));

  return (
    <>
      <TimeOfDayInput
        {...props}
        near={firstStartOf(plans)}
        hint={joinPresent([hint, planClocks(plans), otherDays], ' ')}
      />
      {props.value && trucked.length + names.length > 0 && (
        <AlertBox>
          {joinPresent([
            trucked.length > 0 && `The trucks of ${countOf(trucked.length, 'plan')} keep their times.`,
            names.length > 0 && `Those with a start of their own keep it: ${names.join(', ')}.`,
          ])}{' '}
          To move them too, use Change Schedule on each card.
        </AlertBox>
      )}
    </>
  );
});
