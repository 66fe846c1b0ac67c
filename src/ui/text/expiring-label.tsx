import { useService } from '@core/services/use-service';
import { Clock } from '@platform/clock/clock';
import type { ReactNode } from 'react';

/** Shows its content, typically a "New" badge, until a moment has passed. */
export function ExpiringLabel({ expiresAfter, children }: { expiresAfter: Date; children: ReactNode }) {
  return useService(Clock).now() < expiresAfter ? children : null;
}
