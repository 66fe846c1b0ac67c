import { ViewState } from './view-state';

/** A part of a board's state, for boards that are too large for one class. The board creates the part and calls its `setUp`. */
export class BoardPart<Board extends ViewState> extends ViewState {
  constructor(protected readonly board: Board) {
    super(board.app, {});
    board.onDestroy(() => this.destroy());
  }

  override afterRender(start: () => void): void {
    this.board.afterRender(start);
  }
}
