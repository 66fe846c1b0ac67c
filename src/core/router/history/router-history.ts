import { Service } from '@core/services/service';

/** The address bar and the entries behind Back and Forward. */
export abstract class RouterHistory extends Service {
  /** The entry whose screen is showing. While the user's own move is still loading, the bar is on another. */
  #shownPosition: number | undefined;
  #listener: ((isReturn: boolean) => void) | undefined;

  abstract get address(): string;
  abstract go(steps: number): void;

  protected abstract get position(): number;
  protected abstract push(address: string): void;
  protected abstract replace(address: string): void;

  /** Hears of moves that the router did not make. `isReturn` tells Back and Forward from a new address. */
  listen(listener: (isReturn: boolean) => void): void {
    this.#listener = listener;
  }

  /** Writes the address of the screen that is now showing. */
  show(address: string, replace: boolean): void {
    // When the bar has moved by itself, it holds the address that led here. Pushing after a
    // redirect would leave that address behind Back, which would then redirect forever.
    const hasMoved = this.position !== this.#shownPosition;

    if (replace || hasMoved || address === this.address) this.replace(address);
    else this.push(address);

    this.#shownPosition = this.position;
  }

  /** Takes back a move that was refused, leaving the entries as they are. Returns whether there was one. */
  revert(): boolean {
    const steps = (this.#shownPosition ?? this.position) - this.position;
    if (steps !== 0) this.go(steps);
    return steps !== 0;
  }

  protected didMove(isReturn: boolean): void {
    this.#listener?.(isReturn);
  }
}
