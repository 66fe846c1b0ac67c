import { Icon, type IconSource } from '../icons/icon';
import { cn } from '../theme/cn';
import type { Size } from '../theme/size';
import type { Tone } from '../theme/tone';

const SIZES: Record<Size, string> = { xs: 'size-5', sm: 'size-6', base: 'size-8', lg: 'size-12' };

interface CircleIconProps {
  icon: IconSource;
  tone?: Tone;
  size?: Size;
  className?: string;
}

export function CircleIcon({ icon, tone = 'accent', size = 'base', className }: CircleIconProps) {
  return (
    <span
      data-tone={tone}
      className={cn(
        'inline-grid shrink-0 place-items-center rounded-full bg-tone-soft text-tone-ink',
        SIZES[size],
        className,
      )}
    >
      <Icon name={icon} size={size} />
    </span>
  );
}
