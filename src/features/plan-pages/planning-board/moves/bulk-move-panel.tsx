import { formatDay } from '@lib/dates/format-in-zone';
import { uniq } from '@lib/lists/uniq';
import { clamp } from '@lib/numbers/arithmetic';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { describeDayRange } from '@ui/dates/day-range';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { ProgressBar } from '@ui/loading/progress-bar';
import { ApplyBtn, ApplyScope } from '@ui/overlays/apply-btn';
import { MultiSelect } from '@ui/selects/multi-select';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';

const MOST_DAYS = 180;

const OPTIONS = [
  ['isSkippingSaturdays', 'Skip Saturdays'],
  ['isSkippingSundays', 'Skip Sundays'],
  ['isSkippingSource', 'Leave plans that stand on a skipped day'],
  ['isSkippingCancelledPlans', 'Leave cancelled plans'],
  ['shouldCompactDays', 'Stop at the first free day'],
] as const;

export const BulkMovePanel = observer(function BulkMovePanel() {
  const { bulkMove, plans } = useBoard();
  const { currentlyMovingPlan, totalPlansBeingMoved, isConfirmingMove, hauledPlans } = bulkMove;

  const jobNumbers = uniq(compact(bulkMove.offeredPlans.map((plan) => plan.jobNumber))).toSorted();
  const days = describeDayRange(bulkMove.sourceDays);

  return (
    <ApplyScope>
      <Card
        title="Move plans"
        subtitle={`All that show for ${days}. Untick a card to leave it.`}
        actions={<Actions />}
      >
        {isConfirmingMove && hauledPlans.length > 0 && (
          <CardBody>
            <AlertBox tone="yellow" role="alert" title="Loads have been delivered already">
              {hauledPlans.map((plan) => `${plan.label}: ${plan.deliveredQuantity}`).join(' · ')}
            </AlertBox>
          </CardBody>
        )}
        {totalPlansBeingMoved > 0 ? (
          <CardBody>
            <ProgressBar
              label="Moving plans"
              value={currentlyMovingPlan}
              max={totalPlansBeingMoved}
              valueLabel={`${currentlyMovingPlan} of ${totalPlansBeingMoved}`}
            />
          </CardBody>
        ) : (
          <CardBody className="flex flex-col gap-3">
            <div className="grid max-w-5xl gap-3 sm:grid-cols-2 lg:grid-cols-4">
              <DateRangeFilter
                label="Plans of"
                offersSingleDay
                min={plans.days[0]}
                max={plans.days.at(-1)}
                value={bulkMove.sourceDays}
                onChange={(range) => (bulkMove.sourceDays = range)}
              />
              <NumberInput
                label="Days later (minus for earlier)"
                takesFocus
                allowsNegative
                value={bulkMove.movePlanByDays}
                onChange={(count) => (bulkMove.movePlanByDays = count && clamp(count, -MOST_DAYS, MOST_DAYS))}
              />
              <MultiSelect
                label="Further days to skip"
                options={plans.days.map((day) => ({ value: day, label: formatDay(day, 'ddd, MMM D') }))}
                value={bulkMove.furtherSkipDays}
                onChange={(skipped) => (bulkMove.furtherSkipDays = skipped)}
              />
              <MultiSelect
                label="Job numbers to leave"
                options={jobNumbers.map((number) => ({ value: number, label: number }))}
                value={bulkMove.excludedPlanJobNumbers}
                onChange={(numbers) => (bulkMove.excludedPlanJobNumbers = numbers)}
              />
            </div>

            <div className="flex flex-wrap gap-x-6 gap-y-2">
              {OPTIONS.map(([name, label]) => (
                <Checkbox
                  key={name}
                  label={label}
                  value={bulkMove[name]}
                  onChange={(isOn) => (bulkMove[name] = isOn)}
                />
              ))}
            </div>
          </CardBody>
        )}
      </Card>
    </ApplyScope>
  );
});

/** The first press asks for confirmation. The second moves the plans. */
const Actions = observer(function Actions() {
  const { bulkMove, plans: boardPlans } = useBoard();
  const { isConfirmingMove, confirmMoveTask, bulkMovePlans } = bulkMove;
  const plans = countOf(bulkMovePlans.length, 'Plan');

  return (
    <>
      <Btn size="sm" variant="ghost" isDisabled={confirmMoveTask.isRunning} onClick={bulkMove.close}>
        Cancel
      </Btn>
      <ApplyBtn
        size="sm"
        variant={isConfirmingMove ? 'danger' : 'primary'}
        // Waits for all plans of the days. Otherwise, some would stay on the old day, with their trucks.
        isDisabled={bulkMovePlans.length === 0 || !boardPlans.getPlansTask.isLoaded}
        isPending={confirmMoveTask.isRunning}
        onClick={isConfirmingMove ? confirmMoveTask.start : () => (bulkMove.isConfirmingMove = true)}
      >
        {isConfirmingMove ? `Confirm: Move ${plans}` : `Move ${plans}`}
      </ApplyBtn>
      {/* Appears under the pointer after the first press, so that a double click does not confirm the move. */}
      {isConfirmingMove && (
        <Btn
          size="sm"
          className="min-w-28"
          isDisabled={confirmMoveTask.isRunning}
          onClick={() => (bulkMove.isConfirmingMove = false)}
        >
          Back
        </Btn>
      )}
    </>
  );
});
