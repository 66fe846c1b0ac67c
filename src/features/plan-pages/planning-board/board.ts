import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';
import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import type { PlanOwner } from '@features/plans/navigation/plan-owner';
import type { Day } from '@lib/dates/day';
import { Drag } from '@ui/drag/drag';
import { BoardCopies } from './copies/board-copies';
import { BoardDrops } from './drops/board-drops';
import { nameOfCargo } from './drops/cargo';
import { BoardLineups } from './lineups/board-lineups';
import { BulkMove } from './moves/bulk-move';
import { PlanMoves } from './moves/plan-moves';
import { BoardPlans } from './plans/board-plans';
import type { BoardScreen } from './plans/board-screen';
import type { BoardPlan } from './records/schedule';

export interface BoardProps extends PlanOwner {
  screen: BoardScreen;
}

export type BoardDialog =
  | { kind: 'move-plan'; plan: BoardPlan }
  | { kind: 'change-schedule'; planId: string }
  | { kind: 'quick-edit'; plan: BoardPlan }
  | { kind: 'copy-plan'; plan: BoardPlan }
  | { kind: 'copy-plans'; planIds: readonly string[] }
  | { kind: 'copy-lineup'; lineup: ListedLineup }
  | { kind: 'new-plan'; day: Day }
  | { kind: 'new-lineup'; day: Day };

/** All of the planning board's state, in a part for each concern. */
export class Board extends ViewState<BoardProps> {
  readonly plans: BoardPlans = new BoardPlans(this);
  readonly lineups: BoardLineups = new BoardLineups(this);
  readonly moves: PlanMoves = new PlanMoves(this);
  readonly bulkMove: BulkMove = new BulkMove(this);
  readonly copies: BoardCopies = new BoardCopies(this);
  readonly drops: BoardDrops = new BoardDrops(this);
  readonly drag = new Drag(nameOfCargo);

  @tracked accessor dialog: BoardDialog | null = null;

  override setUp(): void {
    for (const part of [this.plans, this.lineups, this.bulkMove]) part.setUp();
  }

  get screen(): BoardScreen {
    return this.props.screen;
  }

  get owner(): PlanOwner {
    const { organizationModelName, organizationId } = this.props;

    return { organizationModelName, organizationId };
  }

  readonly openDialog = (dialog: BoardDialog): void => {
    this.dialog = dialog;
  };

  readonly closeDialog = (): void => {
    this.dialog = null;
  };
}
