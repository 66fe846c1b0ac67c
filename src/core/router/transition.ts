import { type Destination, idsKey } from './destination';
import type { RouteNode } from './tree/route-node';

/** Why a transition began. */
export type Intent =
  /** The client's own code opened a screen. */
  | 'navigation'
  /** The address bar changed: the user opened the page, typed an address or followed a plain link. */
  | 'address'
  /** Back or Forward. */
  | 'history'
  /** A transition was aborted, and the router returns to the current screen. */
  | 'recovery';

/** An attempt to open a screen. It ends when the next one begins, for example by a redirect. */
export interface Transition {
  readonly from: Destination | undefined;
  readonly to: Destination;
  readonly intent: Intent;
  readonly replace: boolean;

  /** Whether only the query changes, and the route and its ids stay. */
  readonly isQueryOnly: boolean;

  /** The router's count when this began. Query fields that were set later keep their values. */
  readonly startedAt: number;

  /** Stays on the current screen, and restores its address. */
  abort(): void;
}

/** Whether the transition closes a route's view, or opens the same view for another record. */
export function isLeaving({ from, to, isQueryOnly }: Transition, node: RouteNode): boolean {
  if (isQueryOnly || !from) return false;

  return !to.node.chain.includes(node) || idsKey(node, to.params) !== idsKey(node, from.params);
}
