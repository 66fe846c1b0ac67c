import { colorForStatus, isSettledStatus } from '@lib/colors/status-colors';
import { formatKey } from '@lib/labels/key-labels';
import { Badge, type BadgeProps } from '../badges/badge';

/**
 * Shows a status in its colour, which is the same on every screen. Only a status that waits for somebody, or that means a
 * failure, has a coloured background. The children replace the name. Without a status, nothing shows.
 */
export function StatusBadge({
  status,
  children,
  ...props
}: Partial<BadgeProps> & { status: string | null | undefined }) {
  if (!status) return null;

  return (
    <Badge
      hasDot
      tone={colorForStatus(status)}
      variant={isSettledStatus(status) ? 'quiet' : 'soft'}
      {...props}
    >
      {children ?? formatKey(status)}
    </Badge>
  );
}
