import type { Destination } from './destination';

/** Why a transition began. */
export type Intent =
  /** The client asked, by name or by address. */
  | 'navigation'
  /** The address bar changed: the page was opened, an address typed or a plain link followed. */
  | 'address'
  /** Back or Forward. */
  | 'history'
  /** The way back to the current screen after an abort. */
  | 'recovery';

/** One attempt to go somewhere. A newer one, which is all that a redirect is, ends it. */
export interface Transition {
  readonly from: Destination | undefined;
  readonly to: Destination;
  readonly intent: Intent;
  readonly replace: boolean;

  /** The same screen stays, with the same ids. */
  readonly isQueryOnly: boolean;

  /** On the router's count; query fields written later keep their values. */
  readonly startedAt: number;

  /** Stays on the current screen, and takes the address bar back to it. */
  abort(): void;
}
