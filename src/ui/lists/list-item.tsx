import { Link } from '@core/router/link';
import type { LinkTarget } from '@core/router/link-target';
import { useLink } from '@core/router/use-link';
import { observer } from 'mobx-react-lite';
import { type ReactNode, use } from 'react';
import { Button } from 'react-aria-components';
import { Btn } from '../buttons/btn';
import { BtnWell } from '../buttons/btn-well';
import { handsOnFocus } from '../focus/way-back';
import { Icon, type IconSource } from '../icons/icon';
import { entryAnimation } from '../motion/entry-animation';
import { Menu } from '../overlays/menu';
import { wrapAtDots } from '../text/facts';
import { cn } from '../theme/cn';
import type { Tone } from '../theme/tone';
import { EntryIndex, ListFormatContext, type ListSize, ListSizeContext, NumbersRows } from './list-context';

const SIZES: Record<ListSize, string> = {
  xs: 'min-h-9 py-2 touch:min-h-11',
  sm: 'min-h-11 py-3',
  base: 'min-h-14 py-4',
  lg: 'min-h-16 py-5 text-base',
};

const TEXT_WIDTH = 'min-w-0 grow basis-38';

// In a narrow list, only the title stands beside the `aside`. All further lines have the whole width.
const UNDER_TITLE = 'min-w-0 @max-sm/list:order-2 @max-sm/list:basis-full';

// The title's link covers the whole row. So the row's own buttons need not stand inside a link.
const ROW_TARGET =
  'cover-parent max-w-full cursor-pointer text-left outline-none focus-visible:after:focus-ring focus-visible:after:-outline-offset-2';

export interface ListItemProps {
  title?: ReactNode;
  subtitle?: ReactNode;
  icon?: IconSource;
  /** Stands before the text instead of an icon, such as an avatar or a checkbox. */
  leading?: ReactNode;
  /** Stands at the end of the row, such as a status, an amount or a date. */
  aside?: ReactNode;
  actions?: ReactNode;
  /** The `MenuItem`s behind the three dots. On a narrow screen, the dots stay where they are. */
  menu?: ReactNode;
  /** Makes the whole row a link to this screen. */
  link?: LinkTarget;
  /** Makes the whole row a button. */
  onClick?: () => void;
  isSelected?: boolean;
  /** Colours a strip at the row's edge. */
  tone?: Tone;
  className?: string;
  /** Further lines under the title. */
  children?: ReactNode;
}

export const ListItem = observer(function ListItem(props: ListItemProps) {
  const {
    title,
    subtitle,
    icon,
    leading,
    aside,
    actions,
    menu,
    onClick,
    isSelected,
    tone,
    className,
    children,
  } = props;
  const index = use(EntryIndex);
  const link = useLink(props.link) ? props.link : undefined;
  const hasTitledAside = title != null && aside != null;

  return (
    <li
      ref={handsOnFocus}
      data-tone={tone}
      style={index === undefined ? undefined : entryAnimation('item', index)}
      className={cn(
        'relative flex break-inside-avoid items-center gap-3 px-gutter',
        SIZES[use(ListSizeContext)],
        index !== undefined && 'enter',
        use(NumbersRows) &&
          'before:min-w-5 before:shrink-0 before:text-right before:text-ink-subtle before:tabular-nums before:content-[counter(row)] [counter-increment:row]',
        isSelected ? 'bg-accent-soft' : (link ?? onClick) && 'hover:bg-hover',
        tone && 'shadow-[inset_3px_0_var(--tone)]',
        className,
      )}
    >
      {leading ? (
        <div className="flex shrink-0 *:has-[input]:z-1">{leading}</div>
      ) : (
        icon && <Icon name={icon} className="text-ink-subtle" />
      )}

      <div className="flex min-w-0 grow flex-wrap items-center gap-x-4 gap-y-1.5 sm:gap-y-2.5">
        {/* In a narrow row, the `aside` moves below the text before small buttons do. So the buttons keep their place. */}
        <div
          className={cn(
            TEXT_WIDTH,
            'flex flex-wrap items-center gap-x-4 gap-y-1.5',
            hasTitledAside && '@max-sm/list:gap-x-3 @max-sm/list:gap-y-0',
          )}
        >
          <div
            className={cn(
              TEXT_WIDTH,
              'space-y-0.5 wrap-break-word',
              hasTitledAside && '@max-sm/list:contents',
            )}
          >
            {title != null && (
              <div className={cn(TEXT_WIDTH, 'font-medium')}>
                <RowTarget link={link} onClick={onClick} isSelected={isSelected}>
                  {wrapAtDots(title)}
                </RowTarget>
              </div>
            )}
            {subtitle && (
              <div className={cn(UNDER_TITLE, 'text-[0.8125rem]/4.5 text-ink-muted')}>
                {wrapAtDots(subtitle)}
              </div>
            )}
            {children && (
              <div className={cn(UNDER_TITLE, 'space-y-0.5 empty:hidden')}>
                <EntryIndex value={undefined}>{children}</EntryIndex>
              </div>
            )}
          </div>

          {aside != null && (
            <div
              className={cn(
                'flex flex-wrap items-center gap-x-3 gap-y-1 wrap-anywhere text-ink-muted @max-sm/list:self-start',
                use(ListFormatContext) === 'stacked' && 'order-3 basis-full',
              )}
            >
              {aside}
            </div>
          )}
        </div>

        {actions && (
          <BtnWell size="sm" className="relative sm:-my-1">
            {actions}
          </BtnWell>
        )}
      </div>

      {menu && (
        <Menu
          trigger={
            <Btn
              variant="ghost"
              size="sm"
              icon="ellipsis-h"
              aria-label={typeof title === 'string' ? `More actions for ${title}` : 'More actions'}
              tooltip=""
              className="-my-1 -mr-1.5 touch:-m-3"
            />
          }
        >
          {menu}
        </Menu>
      )}
      {link && !menu && <Icon name="chevron-right" className="-mr-1 text-ink-subtle/70 print:hidden" />}
    </li>
  );
});

function RowTarget({
  link,
  onClick,
  isSelected,
  children,
}: Pick<ListItemProps, 'link' | 'onClick' | 'isSelected' | 'children'>) {
  if (link) {
    return (
      <Link {...link} className={ROW_TARGET} onClick={onClick}>
        {children}
      </Link>
    );
  }

  if (!onClick) return children;

  return (
    <Button aria-pressed={isSelected} className={ROW_TARGET} onPress={() => onClick()}>
      {children}
    </Button>
  );
}
