import { colorForStatus, isSettledStatus } from '@lib/colors/status-colors';
import { formatKey } from '@lib/labels/key-labels';
import { Badge, type BadgeProps } from '../badges/badge';

/**
 * A status in its colour, the same on every screen. Only one that waits for somebody, or went wrong, has a ground.
 * Children replace its name; no status shows nothing.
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
