import type { IconSource } from '../icons/icon';

/** One thing that letting go over a target does. */
export interface Drop {
  /** Shown and read aloud beforehand: "Move to Friday". */
  label: string;
  /** Without it the drop does nothing, and the label says why. */
  perform?: () => void;
  /** Makes it a further choice, taken by letting go on this icon or by pressing this lower-case letter. */
  shortcut?: { icon: IconSource; key: string };
}

/** What a target would do with the cargo. With no drops it leaves the cargo to the target around it. */
export type Offer<Cargo> = (cargo: Cargo) => readonly Drop[];
