import { type Destination, idsKey } from './destination';
import type { RouteNode } from './tree/route-node';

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

/** An attempt to open a screen. It ends when the next one begins, for example by a redirect. */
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

/** Whether the transition takes a route's view off the screen, or turns it to another record. */
export function isLeaving({ from, to, isQueryOnly }: Transition, node: RouteNode): boolean {
  if (isQueryOnly || !from) return false;

  return !to.node.chain.includes(node) || idsKey(node, to.params) !== idsKey(node, from.params);
}
