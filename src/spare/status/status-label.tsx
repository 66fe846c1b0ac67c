import { colorForStatus } from '@lib/colors/status-colors';
import { humanize } from '@lib/text/casing';
import { type CardLook, InCard } from '@ui/cards/card-surface';
import { cn } from '@ui/theme/cn';
import type { Tone } from '@ui/theme/tone';
import { use } from 'react';

const SIZES = { xs: 'py-2 text-xs', sm: 'py-3 text-sm', base: 'py-4 text-base' };

interface StatusLabelProps extends Pick<CardLook, 'size'> {
  status?: string | null;
  label?: string;
  tone?: Tone;
}

/** Shows a status in large type across a card, so that it can be read from a distance. */
export function StatusLabel({ status, label, tone = colorForStatus(status), size }: StatusLabelProps) {
  const card = use(InCard);

  return (
    <p
      data-tone={tone}
      className={cn(
        'bg-tone px-gutter text-center font-semibold text-on-tone transition-colors duration-700',
        SIZES[size ?? card?.size ?? 'sm'],
      )}
    >
      {label ?? (humanize(status) || 'Status')}
    </p>
  );
}
