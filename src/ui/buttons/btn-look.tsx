import { createContext, type ReactNode, use } from 'react';
import { Icon, type IconSource } from '../icons/icon';
import { Spinner } from '../loading/spinner';
import { cn } from '../theme/cn';
import type { Size } from '../theme/size';

export type BtnVariant = 'primary' | 'secondary' | 'ghost' | 'danger' | 'soft' | 'outline';

/** The props of every kind of button. */
export interface BtnLook {
  variant?: BtnVariant;
  size?: Size;
  icon?: IconSource;
  iconEnd?: IconSource;
  children?: ReactNode;
  className?: string;
}

export interface BtnBarLook extends Pick<BtnLook, 'size' | 'variant'> {
  /** On a phone, a button with a plus or a pencil shows only that icon. Screen readers still read the words. */
  isTerseOnPhone?: boolean;
}

/** Lets a bar or a header set the look of the buttons inside it. */
export const BtnDefaults = createContext<BtnBarLook | null>(null);

const ICONS_CLEAR_WITHOUT_TEXT: ReadonlySet<unknown> = new Set<IconSource>(['plus', 'edit']);

const VARIANTS: Record<BtnVariant, string> = {
  primary: 'bg-accent text-on-accent shadow-control hover:bg-accent-hover',
  secondary: 'border-line-strong bg-surface text-ink shadow-control hover:bg-sunken active:bg-pressed',
  ghost:
    'text-ink-muted hover:bg-hover hover:text-ink active:bg-pressed [&[aria-haspopup]]:aria-expanded:bg-pressed',
  danger: 'bg-danger text-white shadow-control hover:brightness-90',
  // Takes the colour of the surrounding text, for buttons on a coloured background.
  outline: 'border-current/50 outline-current hover:bg-black/10',
  soft: 'border-tone-line bg-tone-soft text-tone-ink hover:border-tone',
};

const SIZES: Record<Size, string> = {
  xs: 'h-control-xs min-w-control-xs gap-1 px-2 text-xs',
  sm: 'h-control-sm min-w-control-sm gap-1.5 px-2.5 text-[0.8125rem]',
  base: 'h-control min-w-control gap-1.5 px-3 text-sm',
  lg: 'h-control-lg min-w-control-lg gap-2 px-4 text-sm touch:text-base',
};

export function useBtnLook({ icon, iconEnd, children, className, ...own }: BtnLook, isPending = false) {
  const defaults = use(BtnDefaults);
  const size = own.size ?? defaults?.size ?? 'base';
  const variant = own.variant ?? defaults?.variant ?? 'secondary';
  const iconSize = size === 'xs' || size === 'sm' ? 'sm' : 'base';
  const hasText = Boolean(children) || children === 0;
  const isTerse = defaults?.isTerseOnPhone && ICONS_CLEAR_WITHOUT_TEXT.has(icon);

  return {
    className: cn(
      'relative inline-flex max-w-full shrink-0 cursor-pointer items-center justify-center rounded-control border border-transparent',
      'font-medium whitespace-nowrap transition-colors select-none print:hidden',
      'data-disabled:cursor-not-allowed data-disabled:opacity-50 data-pending:cursor-progress',
      VARIANTS[variant],
      SIZES[size],
      !hasText && 'px-0',
      className,
    ),
    content: (
      <>
        {isPending ? <Spinner size={iconSize} label={null} /> : icon && <Icon name={icon} size={iconSize} />}
        {typeof children === 'string' ? (
          <span className={cn('truncate', isTerse && 'max-sm:sr-only')}>{children}</span>
        ) : (
          children
        )}
        {iconEnd && <Icon name={iconEnd} size="sm" className="opacity-70" />}
      </>
    ),
  };
}
