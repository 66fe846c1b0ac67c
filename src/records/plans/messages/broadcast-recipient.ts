import type { Numeric } from '@lib/numbers/parse-number';

/** Somebody whom the server proposes as a reader of a plan's broadcast messages. */
export interface BroadcastRecipient {
  readonly user_id: Numeric;
  readonly driverId?: Numeric | null;
  readonly user_name?: string | null;
  /** Why: "driver", "planner", "subscriber". */
  readonly reasons?: readonly string[];
}
