import type { LinkTarget } from '@core/router/link-target';
import type { Maybe } from '@lib/values/presence';
import type { IconName } from '@ui/icons/icon-registry';
import type { Shortcut } from './shortcuts';

export interface MenuRow {
  key: string;
  group: string;
  title: string;
  /** It is what a record is called, which is not translated. */
  isName?: boolean;
  subtitle?: Maybe<string>;
  icon: IconName;
  /** Where it leads. A row has either this or `onSelect`. */
  link?: LinkTarget;
  onSelect?: () => void;
  isPending?: boolean;
  /** What the row would be kept as. */
  shortcut?: Shortcut;
}
