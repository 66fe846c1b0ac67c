import type { LucideIcon } from 'lucide-react';
import { cn } from '../theme/cn';
import type { Size } from '../theme/size';
import type { Tone } from '../theme/tone';
import { GLYPHS } from './glyphs';
import { type IconName, iconNameFor } from './icon-registry';

/** The name of an icon, or any Lucide icon if only one screen needs it. */
export type IconSource = IconName | LucideIcon;

const SIZES: Record<Size, string> = { xs: 'size-3', sm: 'size-3.5', base: 'size-4', lg: 'size-5' };

interface IconProps {
  name: IconSource;
  size?: Size;
  tone?: Tone;
  /** Shows as a tooltip, and is read aloud. Without it, screen readers skip the icon. */
  label?: string;
  className?: string;
}

export function Icon({ name, size = 'base', tone, label, className }: IconProps) {
  const Glyph = typeof name === 'string' ? GLYPHS[iconNameFor(name)] : name;

  return (
    <Glyph
      {...(label ? { role: 'img', 'aria-label': label } : { 'aria-hidden': true })}
      data-tone={tone}
      strokeWidth={1.875}
      className={cn('inline-block shrink-0', SIZES[size], tone && 'text-tone-ink', className)}
    >
      {label && <title>{label}</title>}
    </Glyph>
  );
}
