import type { Numeric } from '@lib/numbers/parse-number';

/** A person whom the server proposes as a recipient of a plan's messages. */
export interface BroadcastRecipient {
  readonly user_id: Numeric;
  readonly driverId?: Numeric | null;
  readonly user_name?: string | null;
  /** Why: "driver", "planner", "subscriber". */
  readonly reasons?: readonly string[];
}
