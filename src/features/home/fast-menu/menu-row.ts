import type { LinkTarget } from '@core/router/link-target';
import type { Maybe } from '@lib/values/presence';
import type { IconName } from '@ui/icons/icon-registry';
import type { Shortcut } from './shortcuts';

export interface MenuRow {
  key: string;
  group: string;
  title: string;
  /** Whether the title is a record's name. Names are not translated. */
  isName?: boolean;
  subtitle?: Maybe<string>;
  icon: IconName;
  /** The page that the row opens. A row has either a link or `onSelect`. */
  link?: LinkTarget;
  onSelect?: () => void;
  isPending?: boolean;
  /** The shortcut that the user can keep for this row. */
  shortcut?: Shortcut;
}
