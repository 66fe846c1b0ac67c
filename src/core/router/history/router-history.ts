import { Service } from '@core/services/service';

/** The address bar and the entries behind Back and Forward. */
export abstract class RouterHistory extends Service {
  /** The entry whose screen is showing. While the user's own move is still loading, the bar is on another. */
  #shownPosition: number | undefined;
  #listener: ((isReturn: boolean) => void) | undefined;

  abstract get address(): string;
  /** Counts the entries from the one at which the client was opened. */
  abstract get position(): number;
  abstract go(steps: number): void;

  protected abstract push(address: string): void;
  protected abstract replace(address: string): void;

  /** Hears of moves that the router did not make. `isReturn` tells Back and Forward from a new address. */
  listen(listener: (isReturn: boolean) => void): void {
    this.#listener = listener;
  }

  /** The user has changed the address, and the screen has not followed yet. */
  get hasMoved(): boolean {
    return this.position !== this.#shownPosition;
  }

  /** Gives the first page a second entry, since nobody can refuse a move that leaves the client. */
  guardFirst(): void {
    if (this.position !== 0 || this.hasMoved) return;

    this.push(this.address);
    this.#shownPosition = this.position;
  }

  show(address: string, replace: boolean): void {
    // If the bar has moved, it shows the address that led here. Replace it: after a redirect, Back would otherwise open that
    // address and redirect again.
    if (replace || this.hasMoved || address === this.address) this.replace(address);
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
