import type { IconSource } from '../icons/icon';

/** One result of letting go over a target. */
export interface Drop {
  /** Shown and read aloud before the drop, such as "Move to Friday". */
  label: string;
  /** Carries out the drop. Without it, nothing happens, and the label should say why. */
  perform?: () => void;
  /** Marks the target in yellow, with a dashed line, because the change must still be confirmed after the drop. */
  isDraft?: boolean;
  /** Makes this a second choice for the same target. The user lets go on this icon, or presses this lower-case letter. */
  shortcut?: { icon: IconSource; key: string };
}

/** Returns the drops that a target offers for the cargo. If there are none, the target around it is asked. */
export type Offer<Cargo> = (cargo: Cargo) => readonly Drop[];
