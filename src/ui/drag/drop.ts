import type { IconSource } from '../icons/icon';

/** One result of letting go over a target. */
export interface Drop {
  /** Shown and read aloud beforehand: "Move to Friday". */
  label: string;
  /** Without it the drop does nothing, and the label says why. */
  perform?: () => void;
  /** Makes it a further choice, taken by letting go on this icon or by pressing this lower-case letter. */
  shortcut?: { icon: IconSource; key: string };
}

/** Returns the drops that a target offers for the cargo. If there are none, the target around it is asked. */
export type Offer<Cargo> = (cargo: Cargo) => readonly Drop[];
