import { type ReactNode, useMemo } from 'react';
import { SWITCHES_APART } from '../inputs/field';
import { cn } from '../theme/cn';
import { type BtnBarLook, BtnDefaults, type BtnLook } from './btn-look';

const ONE_LINE =
  'max-sm:-mx-4 max-sm:max-w-none max-sm:w-[calc(100%+2rem)] max-sm:shrink-0 max-sm:flex-nowrap max-sm:overflow-x-auto max-sm:px-4 max-sm:py-1 max-sm:[scrollbar-width:none] max-sm:*:shrink-0';

const CHROME = {
  none: '',
  footer: 'bg-sunken/60 px-gutter py-3',
  inset: 'rounded-card border bg-sunken/60 p-2',
};

interface BtnWellProps extends BtnBarLook, Pick<BtnLook, 'className'> {
  /** Use "footer" at the end of a card, and "inset" for a box of its own. */
  chrome?: keyof typeof CHROME;
  align?: 'start' | 'end';
  /** On a phone, the bar scrolls sideways. Otherwise, its second line would push the page's content down. */
  isOneLineOnPhone?: boolean;
  children: ReactNode;
}

/** A bar of buttons, which take its size and variant unless they have their own. */
export function BtnWell({
  size,
  variant,
  chrome = 'none',
  align = 'start',
  isOneLineOnPhone = false,
  isTerseOnPhone,
  className,
  children,
}: BtnWellProps) {
  const defaults = useMemo(() => ({ size, variant, isTerseOnPhone }), [size, variant, isTerseOnPhone]);

  return (
    <div
      className={cn(
        'flex flex-wrap items-center gap-2 empty:hidden print:hidden',
        SWITCHES_APART,
        CHROME[chrome],
        chrome !== 'none' && 'max-sm:*:grow',
        align === 'end' && 'justify-end',
        isOneLineOnPhone && ONE_LINE,
        className,
      )}
    >
      <BtnDefaults value={defaults}>{children}</BtnDefaults>
    </div>
  );
}
