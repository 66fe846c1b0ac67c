import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { Fetch } from '@data/persistence/fetch';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { liveShiftsOf, PlanShifts, withHolders } from '@features/shifts/plan-shifts/plan-shifts';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { supplyDemandBalances } from '@records/plans/balances/supply-demand-balances';
import { acceptanceNote } from '@records/shifts/acceptance-note';
import { warningOfUnpaidWork } from '@records/shifts/unpaid-work';
import { Confirm } from '@ui/overlays/confirm';
import {
  balanceInputsOf,
  calculateBalance,
  type Calculator,
  missingPrerequisitesForBalancedShiftCreation,
} from './calculate-balance';

const REASONS = 'supply_demand_balance_cannot_compute_reasons';

/** Compares a plan's trucks with the demand of its segments, and does so again whenever either changes. */
export class BalanceState extends ViewState<PlanEditorProps> {
  @tracked accessor showShiftCreator = false;

  readonly calculation = computedTask(
    this,
    () => balanceInputsOf(this.props.plan),
    () => calculateBalance(this.props.plan),
  );

  /** The server's reasons why it found no demand. They are loaded only in that case. */
  readonly reasons = computedTask(
    this,
    () => (this.balance.rampUpPoints.length === 0 ? this.calculator : undefined),
    function* (calculator): Flow<string[]> {
      const reasons =
        calculator &&
        (yield* this.use(Fetch).meta('job-production-plan', this.props.plan.id, `${REASONS},-default`));

      return Array.isArray(reasons) ? reasons.map(String) : [];
    },
  );

  /** The last successful calculation. If a later one is refused, this one stays. */
  get calculator(): Calculator | undefined {
    return this.calculation.value;
  }

  get missingPrerequisites(): string[] {
    return missingPrerequisitesForBalancedShiftCreation(this.calculator);
  }

  @cached get balance() {
    const loads = this.calculator?.coercedPlannedTransactions;
    const trucks = this.calculator?.coercedPlannedTrucks;
    const { plannedBalances, rampUpPoints } = supplyDemandBalances({
      plannedTransactions: loads,
      plannedTrucks: trucks,
      balances: [],
    });

    return {
      minutes: plannedBalances,
      rampUpPoints: rampUpPoints.filter(({ demand }) => demand > 0),
      loadCount: loads?.length ?? 0,
      truckCount: trucks?.length ?? 0,
    };
  }

  readonly deleteExistingPlannedShiftsTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { plan } = this.props;
    // Truckers may have accepted shifts since the page was loaded, and the question must name them.
    yield* this.use(PlanShifts).fetchJobScheduleShiftsTask.perform(plan);
    const shifts = plan.cancellableJobScheduleShifts;
    const shown = withHolders(shifts);
    if (shifts.length === 0) {
      this.use(FlashMessages).warning('No shifts are left that can be removed.');
      return;
    }

    const isConfirmed = yield* this.use(Confirm).ask({
      title: `Remove ${countOf(shifts.length, 'shift')} from the plan?`,
      message: joinPresent([
        acceptanceNote(shifts),
        'Offers to truckers are withdrawn.',
        shifts.length < liveShiftsOf(plan).length && 'Shifts that have begun stay.',
        yield* warningOfUnpaidWork(this, shown.keys()),
      ]),
      confirmLabel: 'Remove shifts',
      isDestructive: true,
    });
    if (!isConfirmed) return;

    const removedCount = yield* this.use(PlanShifts).cancelTask.performUnlinked(plan, shown);
    if (removedCount > 0)
      this.use(FlashMessages).success(`Step 1: Existing ${removedCount} shifts removed from the plan`);
  });
}
