import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { movesWithWork } from '@features/plans/schedule-change/moves-with-work';
import { earliest } from '@lib/dates/compare-dates';
import { timeOf } from '@lib/dates/time-of-day';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { startingAt } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { Card, CardBody } from '@ui/cards/card';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { ScheduleChangeBtn } from '../schedule/schedule-change-btn';
import {
  balanceInputsOf,
  calculateBalance,
  missingPrerequisitesForBalancedShiftCreation,
} from './calculate-balance';

/** Works out when the first truck must start, and offers that as the plan's start time. */
export const StartTimeCalculator = observer(function StartTimeCalculator({ plan }: PlanEditorProps) {
  const formatInPlace = useFormatInPlace();
  const [isAsked, setIsAsked] = useState(false);
  // Once the user has asked, the result follows the plan. Otherwise, it would still offer the start for a former time or drive.
  const calculation = useComputedTask(isAsked && balanceInputsOf(plan), function* (inputs) {
    return inputs ? yield* calculateBalance(plan) : undefined;
  });
  const calculator = calculation.current.value;

  const zone = zoneOf(plan);
  const loads = calculator?.coercedPlannedTransactions ?? [];
  const start = earliest(loads.map((load) => load.truckStartAt));
  const [startText, arrivalText] = [start, earliest(loads.map((load) => load.at))].map((at) =>
    formatInPlace(at, 'LT', zone),
  );
  // Otherwise, the plan's start is also the crew's, and the crew would have to come as early as the first truck.
  const startsWithFirstTruck = plan.startSite?.isA('material-site') || !!plan.explicitJobSiteStartTime;
  const missing =
    missingPrerequisitesForBalancedShiftCreation(calculator).join(', ') || 'a productive segment';

  return (
    <Card
      title="Start time calculator"
      subtitle="When the first truck must start to be at the job on time."
      shouldAnimate={false}
      actions={
        <Btn
          size="sm"
          icon="calculator"
          isPending={isAsked && calculation.isComputing}
          onClick={() => (isAsked ? calculation.retry() : setIsAsked(true))}
        >
          Calculate
        </Btn>
      }
    >
      <FailedPart from={calculation} className="m-gutter" />
      {calculator && (
        <CardBody className="flex flex-wrap items-center justify-between gap-2">
          <output>
            {start
              ? `The first truck starts at ${startText ?? ''}, for a first load at ${arrivalText ?? ''}.`
              : `The plan still needs: ${missing}.`}
          </output>
          {start &&
            startsWithFirstTruck &&
            timeOf(start, zone) !== plan.startTime &&
            !plan.isScheduleLocked &&
            plan.status !== 'complete' && (
              <StartAtBtn plan={plan} start={start}>
                Start at {startText}
              </StartAtBtn>
            )}
        </CardBody>
      )}
    </Card>
  );
});

const StartAtBtn = observer(function StartAtBtn({
  plan,
  start,
  children,
}: PlanEditorProps & { start: Date; children: ReactNode }) {
  if (plan.startTime && movesWithWork(plan))
    return (
      <ScheduleChangeBtn plan={plan} startAt={start}>
        {children}
      </ScheduleChangeBtn>
    );

  return (
    <ClickTaskButton size="sm" onClick={() => saveValues(plan, startingAt(plan, start))}>
      {children}
    </ClickTaskButton>
  );
});
