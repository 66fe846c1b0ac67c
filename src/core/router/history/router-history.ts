import { Service } from '@core/services/service';

/** The address bar and the entries behind Back and Forward. */
export abstract class RouterHistory extends Service {
  /**
   * The history entry of the screen that is showing. After Back, the address bar is on another entry
   * until the new screen has loaded.
   */
  #shownPosition: number | undefined;
  #listener: ((isReturn: boolean) => void) | undefined;

  abstract get address(): string;
  /** The number of the present entry. The client was opened at entry 0. */
  abstract get position(): number;
  abstract go(steps: number): void;

  protected abstract push(address: string): void;
  protected abstract replace(address: string): void;

  /** Calls `listener` when the user changes the address. `isReturn` is true for Back and Forward. */
  listen(listener: (isReturn: boolean) => void): void {
    this.#listener = listener;
  }

  /** Whether the user has changed the address, and the new screen does not show yet. */
  get hasMoved(): boolean {
    return this.position !== this.#shownPosition;
  }

  /** Adds a second history entry for the first page. Otherwise, Back would leave the client instead of closing a dialog. */
  guardFirst(): void {
    if (this.position !== 0 || this.hasMoved) return;

    this.push(this.address);
    this.#shownPosition = this.position;
  }

  show(address: string, replace: boolean): void {
    // If the user has changed the address, the bar still shows what they typed. Replace that entry. Otherwise, after a redirect,
    // Back would open the typed address and redirect again.
    if (replace || this.hasMoved || address === this.address) this.replace(address);
    else this.push(address);

    this.#shownPosition = this.position;
  }

  /** Returns to the entry of the current screen after a refused move. Returns false if the address bar had not moved. */
  revert(): boolean {
    const steps = (this.#shownPosition ?? this.position) - this.position;
    if (steps !== 0) this.go(steps);
    return steps !== 0;
  }

  protected didMove(isReturn: boolean): void {
    this.#listener?.(isReturn);
  }
}
