import { colorForStatus } from '@lib/colors/status-colors';
import { humanize } from '@lib/text/casing';
import { Icon } from '@ui/icons/icon';
import { cn } from '@ui/theme/cn';
import type { Size } from '@ui/theme/size';
import { getIconForStatus } from './get-icon-for-status';

interface IconForStatusProps {
  status: string | null | undefined;
  size?: Size;
  className?: string;
}

/** Shows a status as an icon, where there is no room for its name. */
export function IconForStatus({ status, size, className }: IconForStatusProps) {
  const { icon, isSolid } = getIconForStatus(status);

  return (
    <Icon
      name={icon}
      size={size}
      tone={colorForStatus(status)}
      label={humanize(status)}
      className={cn(isSolid && 'fill-tone/40', className)}
    />
  );
}
