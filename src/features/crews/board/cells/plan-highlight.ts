import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import type { CrewBoard } from '../board';
import type { BoardRow } from '../rows/row-rules';

const DRAWING_MS = 50;
const PULSE_MS = 2000;

/** Scrolls to a plan's card and highlights it. Does nothing if the plan is not on the board. */
export class PlanHighlight extends BoardPart<CrewBoard> {
  @tracked accessor place: { planId: string; row: BoardRow | undefined } | null = null;

  readonly scrollToAndHighlightPlan = task(this, { policy: 'restartable' }, function* (planId: string): Flow {
    const { plans, rows, cells, viewport } = this.board;
    const plan = plans.jobProductionPlans.find(({ id }) => id === planId);
    const day = plan?.startOn;
    if (!day) return;

    // The plan's cell may not be drawn yet, so this scrolls to its day first.
    this.place = { planId, row: rows.rows.find((row) => cells.plansIn(row, day).includes(plan)) };
    cells.isShowingAllUnassigned ||= !this.place.row;
    viewport.scrollTo(day);
    yield* sleep(DRAWING_MS);

    viewport.cardOf(planId)?.scrollIntoView({ behavior: 'smooth', block: 'center', inline: 'center' });
    yield* sleep(PULSE_MS);
    this.place = null;
  });
}
