import type { LinkTarget } from '@core/router/link-target';
import { useLink } from '@core/router/use-link';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import {
  Menu as AriaMenu,
  MenuItem as AriaMenuItem,
  MenuSection as AriaMenuSection,
  Header,
  MenuTrigger,
  type PopoverProps,
  Separator,
} from 'react-aria-components';
import { Btn } from '../buttons/btn';
import { Icon, type IconSource } from '../icons/icon';
import { cn } from '../theme/cn';
import { Popover } from './popover';

interface MenuProps {
  /** The button that opens the menu. By default, three dots. */
  trigger?: ReactNode;
  /** What screen readers call the three dots. */
  'aria-label'?: string;
  placement?: PopoverProps['placement'];
  children: ReactNode;
}

export function Menu({
  trigger,
  'aria-label': label = 'More actions',
  placement = 'bottom end',
  children,
}: MenuProps) {
  return (
    <MenuTrigger>
      {trigger ?? <Btn variant="ghost" icon="ellipsis-h" aria-label={label} tooltip="" />}
      <Popover placement={placement}>
        <AriaMenu className="min-w-48 p-1 outline-none">{children}</AriaMenu>
      </Popover>
    </MenuTrigger>
  );
}

interface MenuItemProps {
  icon?: IconSource;
  onClick?: () => void;
  /** The screen that the item opens. If no screen has this route, the item is left out. */
  link?: LinkTarget;
  isDestructive?: boolean;
  isDisabled?: boolean;
  /** Stands at the end of the line, such as a count, a shortcut or a tick. */
  aside?: ReactNode;
  /** Set this if the text is the name of a record, which must not be translated. */
  isName?: boolean;
  children: string;
}

export const MenuItem = observer(function MenuItem(props: MenuItemProps) {
  const { icon, onClick, isDestructive, isDisabled, aside, isName, children } = props;
  const link = useLink(props.link);

  if (props.link && !link) return null;

  return (
    <AriaMenuItem
      {...(link && { href: link.href })}
      textValue={children}
      onAction={onClick}
      isDisabled={isDisabled}
      className={cn(
        'flex min-h-8 cursor-pointer items-center gap-2.5 rounded-md px-2 outline-none touch:min-h-11',
        'data-disabled:cursor-not-allowed data-disabled:opacity-50 data-focused:bg-pressed',
        isDestructive && 'text-danger-ink data-focused:bg-danger-soft',
      )}
    >
      {icon && <Icon name={icon} className={cn(!isDestructive && 'text-ink-subtle')} />}
      <span translate={isName ? 'no' : undefined} className="min-w-0 grow wrap-anywhere">
        {children}
      </span>
      {aside && <span className="pl-4 text-xs text-ink-muted">{aside}</span>}
    </AriaMenuItem>
  );
});

export function MenuSection({ title, children }: { title: ReactNode; children: ReactNode }) {
  return (
    <AriaMenuSection>
      <Header className="px-2 pt-2 pb-1 text-xs font-medium text-ink-subtle">{title}</Header>
      {children}
    </AriaMenuSection>
  );
}

export function MenuSeparator() {
  return <Separator className="-mx-1 my-1 border-t" />;
}
