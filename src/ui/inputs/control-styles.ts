import { cn } from '@ui/theme/cn';
import type { ControlSize } from './input-props';

const CONTROL_HEIGHTS: Record<ControlSize, string> = {
  sm: 'min-h-control-sm',
  base: 'min-h-control',
};

/** The frame of every input and select. Its text has at least 16 px on phones, because they zoom in on smaller text. */
export function controlBox(size: ControlSize = 'base', className?: string): string {
  return cn(
    'flex w-full min-w-0 items-center rounded-control border border-line-strong bg-surface text-sm text-ink shadow-control transition-colors touch:text-base',
    'focus-within:border-accent-ink focus-within:ring-2 focus-within:ring-accent/25',
    'has-aria-invalid:border-danger has-aria-invalid:ring-danger/25',
    'has-[[data-control]:disabled]:bg-sunken has-[[data-control]:disabled]:text-ink-subtle has-[[data-control]:disabled]:shadow-none',
    CONTROL_HEIGHTS[size],
    className,
  );
}

/** The input or button inside a `controlBox`, without a frame of its own. */
export const CONTROL =
  'w-full min-w-0 flex-1 self-stretch bg-transparent px-2.5 outline-none disabled:cursor-not-allowed';

/** A small icon button inside a `controlBox`. */
export const CONTROL_BUTTON =
  'flex w-8 shrink-0 cursor-pointer items-center justify-center self-stretch rounded-control text-ink-subtle -outline-offset-2 hover:text-ink disabled:cursor-not-allowed disabled:opacity-50 touch:w-10';
