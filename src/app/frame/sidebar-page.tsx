import { Link } from '@core/router/link';
import type { PageOption } from '@features/shell/page-catalog/page-option';
import { Badge } from '@ui/badges/badge';
import { Icon } from '@ui/icons/icon';
import { inNextFrame } from '@ui/scrolling/in-next-frame';
import { ExpiringLabel } from '@ui/text/expiring-label';
import { cn } from '@ui/theme/cn';
import { Pin, PinOff } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import type { SidebarMenuState } from './sidebar-menu-state';

export const SIDEBAR_ROW =
  'flex h-7.5 min-w-0 items-center gap-2.5 rounded-md px-2 font-medium text-ink-muted focus-inset hover:bg-hover hover:text-ink touch:h-11';

interface Props {
  menu: SidebarMenuState;
  page: PageOption;
  /** The search result that Enter opens. */
  isSelected?: boolean;
}

export const SidebarPage = observer(function SidebarPage({ menu, page, isSelected }: Props) {
  const { usage } = menu;
  const { title, group, inlineLabel } = page;

  const isMostUsed = group === 'Most Used';
  const isCurrent = page.id === menu.currentId && !isMostUsed;
  const isPinnable =
    menu.hasMostUsed && group !== '' && (isMostUsed || !menu.mostUsed.some(({ id }) => id === page.id));

  return (
    <li className="group/page relative" ref={(isSelected ?? isCurrent) ? scrollIntoView : undefined}>
      <Link
        {...page.link}
        aria-current={isCurrent && 'page'}
        className={cn(
          SIDEBAR_ROW,
          usage && isPinnable && 'group-focus-within/page:pr-8 group-hover/page:pr-8 touch:pr-11',
          isCurrent && 'bg-accent-soft text-accent-ink hover:bg-accent-soft hover:text-accent-ink',
          isSelected && 'bg-pressed text-ink',
        )}
        onClick={() => menu.didChoose(page)}
      >
        <Icon name={page.icon} className={cn(!isCurrent && 'text-ink-subtle')} />
        <span title={title} className="truncate">
          {title}
        </span>
        {inlineLabel && (
          <ExpiringLabel expiresAfter={new Date(inlineLabel.expiresAfter)}>
            <Badge tone="accent" size="xs">
              {inlineLabel.label}
            </Badge>
          </ExpiringLabel>
        )}
      </Link>

      {usage && isPinnable && (
        <button
          type="button"
          title={isMostUsed ? 'Remove from Most Used' : 'Pin to Most Used'}
          aria-label={isMostUsed ? `Remove ${title} from Most Used` : `Pin ${title} to Most Used`}
          className={cn(
            'absolute inset-y-0 right-0 grid w-8 cursor-pointer place-items-center rounded-md text-ink-subtle opacity-0 focus-inset',
            'group-hover/page:opacity-100 hover:text-ink focus-visible:opacity-100 touch:w-11',
            // A touch screen cannot show the pin on hover, and a pin on every row would crowd the list.
            isMostUsed || isCurrent ? 'touch:opacity-100' : 'touch:hidden',
          )}
          onClick={() => (isMostUsed ? usage.removeFromMostUsed(page) : usage.pinOption(page))}
        >
          <Icon name={isMostUsed ? PinOff : Pin} size="sm" />
        </button>
      )}
    </li>
  );
});

/** Scrolls only the list. The browser's own `scrollIntoView` would also scroll the page, and change where Tab goes on. */
function scrollIntoView(row: HTMLElement | null): (() => void) | undefined {
  const list = row?.closest('nav');
  if (!row || !list) return undefined;

  return inNextFrame(() => {
    const { top, bottom } = row.getBoundingClientRect();
    const frame = list.getBoundingClientRect();
    if (top < frame.top || bottom > frame.bottom) list.scrollTop += top - frame.top - frame.height / 2;
  });
}
