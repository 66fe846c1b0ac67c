import type { Numeric } from '@lib/numbers/parse-number';

/** A person whom the server suggests as a recipient of messages about a plan. */
export interface BroadcastRecipient {
  readonly user_id: Numeric;
  readonly driverId?: Numeric | null;
  readonly user_name?: string | null;
  /** Why the server suggests this person, such as "driver" or "planner". */
  readonly reasons?: readonly string[];
}
