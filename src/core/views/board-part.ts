import { ViewState } from './view-state';

/**
 * One concern of a board whose state is too large for one class. The board makes its parts and calls their `setUp`.
 * They reach one another through `this.board`, and end with it.
 */
export class BoardPart<Board extends ViewState> extends ViewState {
  constructor(protected readonly board: Board) {
    super(board.app, {});
    board.onDestroy(() => this.destroy());
  }

  override afterRender(start: () => void): void {
    this.board.afterRender(start);
  }
}
