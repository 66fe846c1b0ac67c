import type { ReactNode } from 'react';
import { Button } from 'react-aria-components';
import { Icon, type IconSource } from '../icons/icon';
import { cn } from '../theme/cn';
import type { Tone } from '../theme/tone';

const VARIANTS = {
  soft: 'bg-tone-soft text-tone-ink inset-ring inset-ring-tone/15',
  solid: 'bg-tone text-on-tone',
  outline: 'text-ink-muted inset-ring inset-ring-line-strong',
  quiet: 'px-0! text-ink-muted [&_svg]:text-tone-ink',
};

const SIZES = { xs: 'h-4.5 px-1.5 text-2xs', sm: 'h-5.5 px-2 text-xs', base: 'h-7 px-2.5 text-sm' };

export interface BadgeProps {
  tone?: Tone;
  /** By default, a green badge or one with a tick is quiet: grey words with a dot or the tick. */
  variant?: keyof typeof VARIANTS;
  size?: keyof typeof SIZES;
  icon?: IconSource;
  hasDot?: boolean;
  onClick?: () => void;
  className?: string;
  children: ReactNode;
}

/** A small label: a tag, a count, a state. */
export function Badge({
  tone = 'grey',
  icon,
  variant = tone === 'green' || icon === 'check' ? 'quiet' : 'soft',
  size = 'sm',
  hasDot,
  onClick,
  className,
  children,
}: BadgeProps) {
  const classes = cn(
    'inline-flex w-fit max-w-full shrink-0 items-center gap-1.5 rounded-md align-middle font-medium tracking-normal transition-colors [print-color-adjust:exact]',
    VARIANTS[variant],
    SIZES[size],
    onClick && (variant === 'quiet' ? 'hover:text-ink hover:underline' : 'hover:inset-ring-tone'),
    onClick && 'relative cursor-pointer touch:after:absolute touch:after:inset-x-0 touch:after:-inset-y-3',
    className,
  );

  const content = (
    <>
      {(hasDot || (variant === 'quiet' && !icon)) && (
        <span
          className={cn('size-1.5 shrink-0 rounded-full', variant === 'solid' ? 'bg-current' : 'bg-tone')}
        />
      )}
      {icon && <Icon name={icon} size="xs" />}
      <span className="truncate">{children}</span>
    </>
  );

  return onClick ? (
    <Button data-tone={tone} className={classes} onPress={() => onClick()}>
      {content}
    </Button>
  ) : (
    <span data-tone={tone} className={classes}>
      {content}
    </span>
  );
}
